/*
 * Plays an animation of a figure and draws its parts. Play sets the index and the time,
 * OnMotionStep moves the time on and calls the handlers, and Draw asks the figure for its parts at
 * that time, whether or not the animation still runs. That is how the last picture stays after a
 * single play. The materials are made during drawing, when the blend or the texture has changed.
 */
#include "engine/motion/FigurePlayer.h"

#include "engine/draw/Effects.h"
#include "engine/frame/Callback.h"
#include "engine/object/Registry.h"
#include "engine/system/Clock.h"

namespace engine {

void FigurePlayer::Play(std::string_view name, bool endlessly) {
  Play(figure ? figure->FindAnimation(name) : -1, endlessly);
}

// A number out of range, such as the -1 of an unknown name, leaves a running animation as it is.
void FigurePlayer::Play(int index, bool endlessly) {
  if (!figure || index < 0 || index >= static_cast<int>(figure->animations.size())) return;
  index_ = index;
  time_ = 0;
  endlessly_ = endlessly;
  playing_ = isFirstStep_ = true;
}

// The index is checked anew because `figure` can be replaced after Play. The pointer leads into
// the figure, so it must not be used after a handler has run.
const Figure::Animation* FigurePlayer::Current() const {
  if (!figure || index_ < 0 || index_ >= static_cast<int>(figure->animations.size()))
    return nullptr;
  return &figure->animations[index_];
}

void FigurePlayer::OnEnable() {
  if (!animation.empty() && !playing_) Play(animation, true);
}

void FigurePlayer::OnMotionStep() {
  const Figure::Animation* current = playing_ ? Current() : nullptr;
  if (!current) return;
  // A length of 0 cannot repeat, since std::fmod by 0 gives NaN.
  const bool repeats = endlessly_ && current->length > 0;
  const float from = time_;
  time_ += Clock::DeltaTime();
  const bool isOver = !repeats && time_ >= current->length;
  if (isOver) time_ = current->length;
  // These are copies, so a handler may replace the figure. The time is not wrapped yet: with a
  // length of 1, a repeating step from 0.9 to 1.2 passes marks at 0.95 and 0.1, in this order, and
  // then wraps to 0.2.
  const std::vector<Figure::Text> texts =
      PassedMarks(current->texts, from, time_, std::exchange(isFirstStep_, false),
                  repeats ? current->length : 0);
  if (repeats) time_ = std::fmod(time_, current->length);
  // Settled before the handlers run, so that one of them can start the next animation.
  if (isOver) playing_ = endlessly_;

  // The handlers may do anything, also replace themselves.
  for (const Figure::Text& mark : texts) {
    if (IsDestroyed()) return;
    const auto tell = marked;
    if (tell) Guarded("text of a figure", &Owner(), [&] { tell(mark.text); });
  }
  if (isOver && !endlessly_ && !IsDestroyed()) {
    const auto tell = ended;
    if (tell) Guarded("end of a figure's animation", &Owner(), tell);
  }
}

// --- drawing ---

void FigurePlayer::SetBlend(FigureBlend blend, Colour colour) {
  blend_ = blend;
  blendColour_ = colour;
  // MakeMaterials compares just the texture, so both must be dropped here for a new blend or
  // colour to show.
  material_ = light_ = nullptr;
}

void FigurePlayer::MakeMaterials() {
  const std::shared_ptr<Texture> texture = atlas->GetTexture();
  if (material_ && material_->GetTexture() == texture) return;
  material_ = std::make_shared<Material>(texture, Material::Kind::Flash);
  light_ = nullptr;
  if (blend_ == FigureBlend::Mix) material_->SetColour("_FlashColor", blendColour_);
  if (blend_ != FigureBlend::Add) return;
  Image shape = texture->Pixels();
  Effects::Paint(shape, {1, 1, 1, 1});
  light_ = std::make_shared<Material>(std::make_shared<Texture>(std::move(shape)),
                                      Material::Kind::Additive);
  light_->SetColour(blendColour_);
}

void FigurePlayer::Draw(DrawList& list, const View& view) {
  if (!figure || !atlas || !atlas->GetTexture()) return;
  MakeMaterials();
  const Figure::Animation* current = Current();
  const std::vector<Figure::Part> parts = current ? figure->At(*current, time_) : figure->parts;
  std::vector<Placement> places;
  std::vector<float> alphas;
  for (const Figure::Part& part : parts) {
    const Placement own =
        Placement::Of({part.position.x, part.position.y, 0},
                      Quaternion::Euler({0, 0, part.rotation}), {part.scale.x, part.scale.y, 1});
    // The part above comes earlier in the list, so its place and alpha are already known. An alpha
    // of 0.5 below one of 0.5 gives 0.25.
    places.push_back((part.above < 0 ? Owner().WorldPlacement() : places[part.above]) * own);
    alphas.push_back((part.above < 0 ? 1 : alphas[part.above]) * part.alpha);
    const AtlasSprite* sprite = atlas->Find(part.sprite);
    // Skipped after both lists have grown, as they must keep the same indexes as the parts: others
    // may hang below a part without a picture.
    if (!sprite || alphas.back() <= 0) continue;

    const auto width = static_cast<float>(sprite->width);
    const auto height = static_cast<float>(sprite->height);
    const Rect texture = atlas->TextureRect(
        {static_cast<float>(sprite->x), static_cast<float>(sprite->y), width, height});
    const auto quad = Quad(places.back(), {-width / 2, -height / 2, width, height}, texture,
                           ToColour32({1, 1, 1, alphas.back()}));
    material_->Draw(list, quad, view);
    if (light_) light_->Draw(list, quad, view);
  }
}

void FigureQueue::Refresh() {
  for (FigurePlayer* player : Owner().GetAllInChildren<FigurePlayer>(true)) {
    player->SetQueue(offset);
  }
}

void FigurePlayer::Register() {
  Registry::Class<FigurePlayer, Drawable>("FigurePlayer")
      .Fields<&FigurePlayer::figure, &FigurePlayer::atlas, &FigurePlayer::animation>();
}

void FigureQueue::Register() {
  Registry::Class<FigureQueue, Component>("FigureQueue")
      .Fields<&FigureQueue::offset>()
      .Operations<&FigureQueue::Refresh>();
}

}  // namespace engine
