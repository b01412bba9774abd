#include "services/screens/FrameOption.h"

#include "engine/object/Registry.h"

using engine::Registry;

std::shared_ptr<FrameOption> FrameOption::Clone() const {
  return std::make_shared<FrameOption>(*this);
}

void FrameOption::Register() {
  Registry::Enumeration<TransitionStyle>("TransitionStyle")
      .ForScripts()
      .Entry("None", TransitionStyle::None)
      .Entry("Slide", TransitionStyle::Slide);
  Registry::Enumeration<::FrameType>("FrameType")
      .ForScripts()
      .Entry("Normal", ::FrameType::Normal)
      .Entry("OldType", ::FrameType::OldType);
  Registry::Class<FrameOption>("FrameOption")
      .ForScripts()
      .Constructor<>()
      .Field("Name", &FrameOption::Name)
      .Field("Style", &FrameOption::Style)
      .Field("DontDestroy", &FrameOption::DontDestroy)
      .Field("urlParam", &FrameOption::urlParam)
      .Field("Param", &FrameOption::Param)
      .Field("Background", &FrameOption::Background)
      .Field("BackgroundColor", &FrameOption::BackgroundColor)
      .Field("BasePosition", &FrameOption::BasePosition)
      .Field("FrameType", &FrameOption::FrameType)
      .Field("HeaderTitle", &FrameOption::HeaderTitle)
      .Field("HeaderDesc", &FrameOption::HeaderDesc)
      .Operation<&FrameOption::Clone>("Clone");
}
