#pragma once

// A button that the server defines, with a picture to download and a link:
//
//   {"image": "https://…/sale.png", "action": "tavrolin://shop", "pos_x": 200, "pos_y": -80}
//
// It hangs on the home top; with "parent": "this" where it was made, with any other "parent" at
// that path below the top anchor. It is hidden, by its scale, while it has no picture.

#include <string>

#include "engine/object/SceneObject.h"
#include "engine/stream/Stream.h"

namespace engine {
class Texture;
}

class CustomButton : public engine::Component {
 public:
  // An unchanged definition downloads nothing, unless `is_refresh`. An empty one hides it.
  void SetButton(const std::string& json_data, bool is_refresh);
  void SetButtonForce(const std::string& /*json_data*/) {}  // older scripts still call it
  void OnClick();
  void Show(bool shown);

  static void Register();

 private:
  void Define();
  void Place(const std::shared_ptr<engine::Texture>& picture);

  std::string my_json, action_str, _parent;
  int32_t pos_x = 0, pos_y = 0;
  bool isLoad = false;  // it has had a picture
  engine::Subscription download_;
};
