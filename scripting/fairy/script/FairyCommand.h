#pragma once

#include "scripting/fairy/script/FairyDialogTextData.h"

// What a command of a dialogue does.
enum class FairyCommand {
  Unknown,
  Nothing,
  Tips,
  Text,
  Balloon,
  BalloonByFlags,
  Movie,
  Arrow,
  TextSetting,
  Choice,
  Sound,
  Wait,
  Reward,
  LoginBonus,
  // On the stage.
  Marks,
  SetPlace,
  DeletePlace,
  Move,
  Layer,
  Update,
  Swap,
  CutIn,
  CutOut,
  Out,
  Transition,
  Pose,
  Shader,
  Depth,
  Fade,
  On,
  Off,
};

FairyCommand CommandOf(const FairyDialogTextData::Data& data);
