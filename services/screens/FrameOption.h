#pragma once

// What the opener of a frame tells it, and what the frame answers: it may set its background and
// its header while it starts.

#include <memory>
#include <optional>
#include <string>

#include "engine/math/Vector.h"
#include "engine/object/Value.h"
#include "foundation/collections/OrderedMap.h"

enum class TransitionStyle { None, Slide };

enum class FrameType {
  Normal,
  OldType,  // a panel of the scene that serves as the base of the stack
};

class FrameOption {
 public:
  using UrlParam = OrderedMap<std::string, std::string>;

  std::string Name;  // the resource of the frame's template
  TransitionStyle Style = TransitionStyle::None;
  bool DontDestroy = false;  // hide the frame when it is closed, and leave it in the scene
  std::shared_ptr<UrlParam> urlParam =
      std::make_shared<UrlParam>();  // what follows "?"; never none
  engine::Value Param;               // anything else that the opener hands over

  std::string Background;  // see WindowManager::ChangeBackground; empty: that of the covered frame
  engine::Colour BackgroundColor;
  engine::Vector3 BasePosition;  // where the frame rests
  ::FrameType FrameType = ::FrameType::Normal;

  // Shown while the frame is on top; none leaves what is there.
  std::optional<std::string> HeaderTitle;
  std::optional<std::string> HeaderDesc;

  std::shared_ptr<FrameOption> Clone() const;  // shares urlParam with this one

  static void Register();
};
