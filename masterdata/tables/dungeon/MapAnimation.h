#pragma once

#include "masterdata/tables/core/Row.h"

namespace Master {

// Which chips of a floor move, and through which chips they move. A stage names its set by Id.
class MapAnimation : public RowOf<MapAnimation> {
 public:
  struct Types {
    class Anim : public RowOf<Anim> {
     public:
      COLUMN(1, std::vector<int32_t>, ItemsList);
    };

    class AnimationEntry : public RowOf<AnimationEntry> {
     public:
      COLUMN(1, int32_t, Key);
      COLUMN(2, Nested<Anim>, Value);
    };

    class EventAnimationEntry : public RowOf<EventAnimationEntry> {
     public:
      COLUMN(1, int32_t, Key);
      COLUMN(2, Nested<Anim>, Value);
    };
  };

  COLUMN(1, std::string, Id);
  COLUMN(2, Rows<Types::AnimationEntry>, AnimationList);  // played all the time
  COLUMN(3, Rows<Types::EventAnimationEntry>, EventAnimationList, "eventAnimation");  // played once
};

}  // namespace Master
