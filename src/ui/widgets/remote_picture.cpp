#include "ui/widgets/remote_picture.h"

#include <algorithm>
#include <glm/common.hpp>

#include "core/external_image_loader.h"
#include "engine/base/text.h"
#include "engine/drawing/widget.h"
#include "engine/scene/class_table.h"
#include "engine/scene/layout.h"

template class ClassTable<RemotePicture, Field<&RemotePicture::picture>,
                          Field<&RemotePicture::standIn>, Field<&RemotePicture::standInShare>,
                          Field<&RemotePicture::keep>>;

void RemotePicture::OnEnable() {
  if (requests_ == 0) Show("");
  LayoutOnDraw(*this, [this] { Fit(); });
}

void RemotePicture::Show(const std::string& address) {
  const int request = ++requests_;
  SetPicture(standIn, {}, standInShare);
  const std::string whole = SanitizeUrl(address);
  if (whole.empty()) return;
  ExternalImageLoader::Instance().LoadImageFromWWWOrCache(
      whole, {this, [=, this](const Shared<Picture>& loaded) { OnPictureLoaded(request, loaded); }},
      whole, !keep);
}
void RemotePicture::ShowLoaded(const Shared<Picture>& loaded) {
  ++requests_;
  SetPicture("", loaded, 1);
}
void RemotePicture::OnPictureLoaded(int request, const Shared<Picture>& loaded) {
  if (request != requests_) return;
  if (loaded) SetPicture("", loaded, 1);
  OnLoaded(bool(loaded));
}

void RemotePicture::SetPicture(const std::string& own, const Shared<Picture>& loaded,
                               float newShare) {
  picture->picture = own;
  picture->content = loaded;
  share_ = newShare;
  Fit();
}
void RemotePicture::Fit() {
  const glm::vec2 room = object().size() * share_;
  const glm::vec2 size = glm::max(picture->ContentSize(), 1.0f);
  const float scale = std::min(room.x / size.x, room.y / size.y);
  picture->object().pose.scale = {scale, scale};
}
