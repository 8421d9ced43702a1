#pragma once

/// Tells components whose position came into the view of their camera, or left it: OnVisible. The
/// size of what they show plays no part, so a thing of scale 0 can grow when it comes into view.
void ReportVisibility();
