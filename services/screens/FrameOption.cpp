/*
 * Copies the options of a frame and registers them, with their enumerations, for scripts.
 */
#include "services/screens/FrameOption.h"

#include "engine/object/Registry.h"

using engine::Registry;

std::shared_ptr<FrameOption> FrameOption::Clone() const {
  // The copy has its own name, style and header, but an entry written into its urlParam map shows
  // in the original too. FrameUrl::WriteTo puts a new map in place and so leaves the other one
  // alone.
  return std::make_shared<FrameOption>(*this);
}

void FrameOption::Register() {
  Registry::Enumeration<TransitionStyle>("TransitionStyle")
      .ForScripts()
      .Entry("None", TransitionStyle::None)
      .Entry("Slide", TransitionStyle::Slide);
  // The leading :: is needed because the member FrameType hides the enumeration of that name in
  // here.
  Registry::Enumeration<::FrameType>("FrameType")
      .ForScripts()
      .Entry("Normal", ::FrameType::Normal)
      .Entry("OldType", ::FrameType::OldType);
  Registry::Class<FrameOption>("FrameOption")
      .ForScripts()
      .Constructor<>()
      .Fields<&FrameOption::Name, &FrameOption::Style, &FrameOption::DontDestroy,
              &FrameOption::urlParam, &FrameOption::Param, &FrameOption::Background,
              &FrameOption::BackgroundColor, &FrameOption::BasePosition, &FrameOption::FrameType,
              &FrameOption::HeaderTitle, &FrameOption::HeaderDesc>()
      .Operations<&FrameOption::Clone>();
}
