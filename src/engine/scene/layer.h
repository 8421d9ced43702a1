#pragma once

/// The layer on which an object is drawn. Templates write its name: layer="TopBar".
enum class Layer {
  None = 0,  // not drawn
  TableHud = 9,
  Map = 11,
  Table = 12,
  TopBar = 15,   // also for the shop and menus
  MapDrag = 18,  // for the colliders that drag the maps
  Over = 21,     // for notices, hints and everything else on top
};

/// Returns the place of a layer's camera in the drawing order, 0 to 3; -1 if no camera draws it.
constexpr int CameraOrder(Layer layer) {
  switch (layer) {
    case Layer::TableHud:
    case Layer::Table:
      return 0;
    case Layer::Map:
    case Layer::MapDrag:
      return 1;
    case Layer::TopBar:
      return 2;
    case Layer::Over:
      return 3;
    default:
      return -1;
  }
}
