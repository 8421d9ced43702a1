#pragma once

/// Where an object is drawn. Templates write the name: layer="TopBar".
enum class Layer {
  None = 0,  // nowhere
  TableHud = 9,
  Map = 11,
  Table = 12,
  TopBar = 15,   // shop and menus too
  MapDrag = 18,  // what moves the maps
  Over = 21,     // notices, hints and all that lies over everything
};

/// The place of a layer's camera in the order of drawing, 0 to 3; -1 when none draws it.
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
