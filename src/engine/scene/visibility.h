#pragma once

/// Calls OnVisible of components whose position has entered or left their camera's view. Their size
/// doesn't matter, so that an object of scale 0 can start to grow when it comes into view.
void ReportVisibility();
