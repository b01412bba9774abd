#include "foundation/Registration.h"

#include <utility>

#include "engine/motion/ClipPlayer.h"
#include "engine/object/Registry.h"
#include "engine/ui/Label.h"
#include "foundation/Configure.h"
#include "foundation/DateTime.h"
#include "foundation/OptionalValue.h"
#include "foundation/locale/TranslatedLabel.h"
#include "foundation/scene/DontDestroyParent.h"
#include "foundation/scene/SelfTimers.h"
#include "foundation/scene/SingletonRepository.h"
#include "foundation/scene/TweenPositionInt.h"
#include "foundation/scene/UIRendererLocalScale.h"
#include "foundation/scene/Util.h"
#include "foundation/store/DataPrefs.h"
#include "foundation/store/PlayerPrefs.h"
#include "foundation/store/SystemPrefs.h"

using engine::Component;
using engine::Registry;
using engine::SceneObject;
using engine::Taking;
using engine::Value;
using MarloxLib::Qs::DataPrefs;
using MarloxLib::Qs::PlayerPrefs;
using MarloxLib::Qs::SystemPrefs;
using Text = std::string_view;

template <>
struct engine::Convert<PlayerPrefs::Value> {
  static Value From(const PlayerPrefs::Value& value) {
    return std::visit([](const auto& content) { return Value(content); }, value);
  }
  static PlayerPrefs::Value To(const Value& value) {
    if (std::holds_alternative<bool>(value.content)) return value.To<bool>();
    if (std::holds_alternative<int64_t>(value.content)) return value.To<int32_t>();
    if (std::holds_alternative<double>(value.content)) return value.To<float>();
    return value.To<std::string>();
  }
};

namespace {

// A function whose default argument scripts may leave out.
template <auto function>
auto WithoutDefault(Text key) {
  return function(key, {});
}

std::vector<SceneObject*> All(const ObjectSequence& objects) {
  std::vector<SceneObject*> all;
  for (SceneObject* object : objects) all.push_back(object);
  return all;
}

std::vector<SceneObject*> EachChildren(SceneObject& obj) { return All(Util::EachChildren(obj)); }
std::vector<SceneObject*> EachAncestors(SceneObject& obj, bool includeSelf) {
  return All(Util::EachAncestors(obj, includeSelf));
}

void RegisterComponents() {
  Registry::Class<SelfDeactivator, Component>("SelfDeactivator")
      .Field("deactive_time", &SelfDeactivator::deactive_time);
  Registry::Class<SelfDestroyer, Component>("SelfDestroyer")
      .Field("destroy_time", &SelfDestroyer::destroy_time);
  Registry::Class<SelfEffectDestroyer, Component>("SelfEffectDestroyer")
      .Field("total_frame", &SelfEffectDestroyer::total_frame);
  Registry::Class<UIRendererLocalScale, Component>("UIRendererLocalScale")
      .Field("localScale", &UIRendererLocalScale::localScale);
  TranslatedLabel::Register();
  Registry::Class<TweenPositionInt, engine::Tween>("TweenPositionInt")
      .Field("from", &TweenPositionInt::from)
      .Field("to", &TweenPositionInt::to)
      .Field("worldSpace", &TweenPositionInt::worldSpace)
      .Property<&TweenPositionInt::value, &TweenPositionInt::SetValue>("value")
      .Property<&TweenPositionInt::value, &TweenPositionInt::SetValue>("position");
  Registry::Class<DontDestroyParent, Component>("DontDestroyParent");
}

void RegisterSettings() {
  Registry::Class<Configure>("Configure")
      .ForScripts()
      .Operation<&Configure::init>("init")
      .Operation<&Configure::LoadFromResource>("LoadFromResource")
      .Operation<&Configure::Parse>("Parse")
      .Operation<Taking<Text>(&Configure::GetRaw)>("GetRaw")
      .Operation<Taking<Text, Text>(&Configure::GetRaw)>("GetRaw")
      .Operation<Taking<Text>(&Configure::Get)>("Get")
      .Operation<Taking<Text, Text>(&Configure::Get)>("Get")
      .Operation<&WithoutDefault<&Configure::GetBool>>("GetBool")
      .Operation<&Configure::GetBool>("GetBool")
      .Operation<&WithoutDefault<&Configure::GetInt>>("GetInt")
      .Operation<&Configure::GetInt>("GetInt")
      .Operation<&WithoutDefault<&Configure::GetFloat>>("GetFloat")
      .Operation<&Configure::GetFloat>("GetFloat")
      .Operation<&Configure::Condition>("Condition")
      .Operation<&Configure::Log>("Log")
      .Operation<&Configure::LogWarning>("LogWarning")
      .Operation<&Configure::LogError>("LogError");
  Registry::Class<DateTime>("DateTime")
      .ForScripts()
      .Field("ticks", &DateTime::ticks)
      .Operation<&DateTime::ToString>("ToString");
  Registry::Class<SingletonRepository>("SingletonRepository")
      .ForScripts()
      .Operation<&SingletonRepository::SetInstance>("SetInstance")
      .Operation<&SingletonRepository::GetInstance>("GetInstance");
}

void RegisterStores() {
  Registry::Class<PlayerPrefs>("MarloxLib.Qs.PlayerPrefs")
      .ForScripts()
      .Property<&PlayerPrefs::IsChanged>("IsChanged")
      .Operation<&PlayerPrefs::HasKey>("HasKey")
      .Operation<&PlayerPrefs::DeleteKey>("DeleteKey")
      .Operation<&PlayerPrefs::DeleteAll>("DeleteAll")
      .Operation<Taking<Text>(&PlayerPrefs::GetString)>("GetString")
      .Operation<Taking<Text, Text>(&PlayerPrefs::GetString)>("GetString")
      .Operation<&PlayerPrefs::SetString>("SetString")
      .Operation<Taking<Text>(&PlayerPrefs::GetInt)>("GetInt")
      .Operation<Taking<Text, int32_t>(&PlayerPrefs::GetInt)>("GetInt")
      .Operation<&PlayerPrefs::SetInt>("SetInt")
      .Operation<Taking<Text>(&PlayerPrefs::GetFloat)>("GetFloat")
      .Operation<Taking<Text, float>(&PlayerPrefs::GetFloat)>("GetFloat")
      .Operation<&PlayerPrefs::SetFloat>("SetFloat")
      .Operation<Taking<Text>(&PlayerPrefs::GetBool)>("GetBool")
      .Operation<Taking<Text, bool>(&PlayerPrefs::GetBool)>("GetBool")
      .Operation<&PlayerPrefs::SetBool>("SetBool")
      .Operation<&PlayerPrefs::GetHashtable>("GetHashtable")
      .Operation<&PlayerPrefs::Flush>("Flush");
  Registry::Class<DataPrefs>("MarloxLib.Qs.DataPrefs")
      .ForScripts()
      .Operation<&DataPrefs::GetNow>("GetNow")
      .Operation<&DataPrefs::GetNextNo>("GetNextNo")
      .Operation<&DataPrefs::MovePrev>("MovePrev")
      .Operation<&DataPrefs::SetNext>("SetNext")
      .Operation<&DataPrefs::Remove>("Remove")
      .Operation<Taking<const std::string&>(&DataPrefs::LoadFile)>("LoadFile")
      .Operation<Taking<const std::string&, const MarloxLib::Qs::DataFAT&>(&DataPrefs::LoadFile)>(
          "LoadFile")
      .Operation<&DataPrefs::Flush>("Flush");
  Registry::Class<SystemPrefs>("MarloxLib.Qs.SystemPrefs")
      .ForScripts()
      .Property<&SystemPrefs::DeviceId, &SystemPrefs::SetDeviceId>("DeviceId");
}

void RegisterUtil() {
  using Finder = SceneObject* (*)(SceneObject&, Text);
  Registry::Class<Util>("Util")
      .ForScripts()
      .Operation<&Util::JPText>("JPText")
      .Operation<&Util::SetJPText>("SetJPText")
      .Operation<Finder(&Util::FindByName)>("FindByName")
      .Operation<Finder(&Util::FindAncestorByName)>("FindAncestorByName")
      .Operation<&EachChildren>("EachChildren")
      .Operation<&EachAncestors>("EachAncestors")
      .Operation<Taking<SceneObject&>(&Util::GetId)>("GetId")
      .Operation<Taking<Component&>(&Util::GetId)>("GetId")
      .Operation<Taking<SceneObject&>(&Util::GetStringId)>("GetStringId")
      .Operation<Taking<Component&>(&Util::GetStringId)>("GetStringId")
      .Operation<&Util::FindNames>("FindNames")
      .Operation<&Util::FindName>("FindName")
      .Operation<&Util::UIFindName>("UIFindName")
      .Operation<&Util::HierarchyTraversal>("HierarchyTraversal")
      .Operation<&Util::clearTransform>("clearTransform")
      .Operation<&Util::calcAngle>("calcAngle")
      .Operation<&Util::calcAngleAndRotSpeed>("calcAngleAndRotSpeed")
      .Operation<&Util::setLayer>("setLayer")
      .Operation<&Util::setColor>("setColor")
      .Operation<&Util::getBoundSize>("getBoundSize")
      .Operation<&Util::setRenderer>("setRenderer")
      .Operation<&Util::switchAnimations>("switchAnimations")
      .Operation<Taking<SceneObject&, bool>(&Util::pauseAnimations)>("pauseAnimations")
      .Operation<Taking<engine::ClipPlayer&, bool>(&Util::pauseAnimations)>("pauseAnimations")
      .Operation<&Util::setSpeedAnimations>("setSpeedAnimations")
      .Operation<&Util::switchCompornents>("switchCompornents")
      .Operation<&Util::switchChildCompornents>("switchChildCompornents");
}

}  // namespace

void RegisterFoundation() {
  static bool done = false;
  if (std::exchange(done, true)) return;
  RegisterComponents();
  RegisterSettings();
  RegisterStores();
  RegisterUtil();
}
