/*
 * Shows draw lists in an SDL window. Each frame is first compared with the last one and skipped
 * when nothing differs. Otherwise its batches go to SDL as textured triangles, or, with painting
 * asked for and no graphics card, ImageRenderer makes a picture that is shown as one texture. Both
 * ways get their SDL textures from Parts::Find, which keeps a copy of each Texture and uploads
 * only what has changed. The constructor has to go in order: display, window, renderer, and then
 * the questions about the card.
 */
#include "engine/draw/WindowRenderer.h"

#include <algorithm>
#include <array>
#include <optional>
#include <string_view>
#include <unordered_map>

#include <SDL.h>

#include "engine/draw/ImageRenderer.h"
#include "engine/draw/Screen.h"
#include "engine/draw/Tiles.h"
#include "engine/system/Error.h"

namespace engine {

namespace {

struct FreeWindow {
  void operator()(SDL_Window* window) const {
    SDL_DestroyWindow(window);
    // Gives back the video system that HasDisplay started, so it has to come after the window is
    // gone.
    SDL_QuitSubSystem(SDL_INIT_VIDEO);
  }
};
struct FreeRenderer {
  void operator()(SDL_Renderer* renderer) const { SDL_DestroyRenderer(renderer); }
};
struct FreeTexture {
  void operator()(SDL_Texture* texture) const { SDL_DestroyTexture(texture); }
};

struct Copy {
  // Weak, so that a copy does not keep its original alive; WindowRenderer::Draw drops the copies
  // whose original has ended.
  std::weak_ptr<Texture> original;
  std::unique_ptr<SDL_Texture, FreeTexture> texture;
  int width = 0, height = 0;
};

// Without a display the library would draw unseen, unless that is asked for.
bool HasDisplay() {
  if (SDL_InitSubSystem(SDL_INIT_VIDEO) != 0) return false;
  const std::string_view driver = SDL_GetCurrentVideoDriver();
  // When the variable is set, somebody has chosen a driver, and then an unseen one is accepted
  // too.
  return SDL_getenv("SDL_VIDEODRIVER") || (driver != "offscreen" && driver != "dummy");
}

// Drivers that do the work of a card that is missing.
bool IsDrawnByProcessor() {
  constexpr unsigned kNameOfRenderer = 0x1F01;
  using GetText = const char* (*)(unsigned);
  const auto getText = reinterpret_cast<GetText>(SDL_GL_GetProcAddress("glGetString"));
  // The name can be asked for only while an OpenGL context is current. Without one the name stays
  // empty and the answer is no.
  const char* text = SDL_GL_GetCurrentContext() && getText ? getText(kNameOfRenderer) : nullptr;
  const std::string_view name = text ? text : "";
  return name.find("llvmpipe") != name.npos || name.find("softpipe") != name.npos;
}

// Keeps the shape, and leaves room for the window's frame.
void FitToDisplay(int& width, int& height) {
  SDL_Rect usable;
  if (SDL_GetDisplayUsableBounds(0, &usable) != 0) return;
  // The 1.0 keeps a window from growing beyond the size asked for. With 616 usable pixels in
  // height, 640 by 1136 is halved to 320 by 568.
  const double scale = std::min({1.0, double(usable.w) / width, (usable.h - 48.0) / height});
  width = std::max(1, int(width * scale));
  height = std::max(1, int(height * scale));
}

// All that decides what a frame looks like.
class Appearance {
 public:
  // Whether the frame differs from the one before.
  bool Take(const DrawList& list, Colour32 background, const SDL_Rect& frame) {
    // The last frame becomes the one to compare with, and the older buffer is filled anew, which
    // saves allocating both each time.
    std::swap(bytes_, before_);
    bytes_.clear();
    Add(background);
    Add(frame);
    bytes_.append(reinterpret_cast<const char*>(list.Vertices().data()),
                  list.Vertices().size() * sizeof(Vertex));
    for (const DrawList::Batch& batch : list.Batches()) {
      // The version is needed beside the number: a texture changed in place keeps its number, and
      // its new pixels would not be shown.
      Add(std::array<uint64_t, 4>{batch.texture->Id(), batch.texture->Version(),
                                  uint64_t(batch.blend), batch.count});
      Add(batch.clip);
    }
    return bytes_ != before_;
  }

 private:
  template <class Plain>
  void Add(const Plain& plain) {
    // Compares raw memory, so it is meant for plain values without pointers to what matters.
    bytes_.append(reinterpret_cast<const char*>(&plain), sizeof plain);
  }

  std::string bytes_, before_;
};

}  // namespace

// In the order in which they are made; they end in the opposite one.
struct WindowRenderer::Parts {
  std::unique_ptr<SDL_Window, FreeWindow> window;
  std::unique_ptr<SDL_Renderer, FreeRenderer> renderer;
  // SDL textures belong to their renderer, so this has to stay declared after it to be destroyed
  // first.
  std::unordered_map<uint64_t, Copy> copies;
  std::vector<int> indices;
  std::vector<Vertex> pieces;

  // Without a graphics card we paint ourselves: the library reads outside a picture that is about
  // as large as the screen, and crashes.
  std::optional<ImageRenderer> painter;
  // One texture for all frames. Its number stays the same, so Find updates one copy instead of
  // making another each time.
  std::shared_ptr<Texture> painted = std::make_shared<Texture>(Image());

  Appearance appearance;
  uint64_t shownAt = 0;  // milliseconds
  bool hasCard = false;

  SDL_Texture* Find(const std::shared_ptr<Texture>& original) {
    Copy& copy = copies[original->Id()];
    // Taking the change also clears it, so there can be only one taker for each texture; a second
    // window would miss updates.
    Texture::Part change = original->TakeChange();
    if (!copy.texture || copy.width != original->Width() || copy.height != original->Height()) {
      copy.original = original;
      copy.width = original->Width();
      copy.height = original->Height();
      copy.texture.reset(SDL_CreateTexture(renderer.get(), SDL_PIXELFORMAT_RGBA32,
                                           SDL_TEXTUREACCESS_STATIC, copy.width, copy.height));
      // The change is lost here, but without a copy the next call tries again and uploads the
      // whole picture.
      if (!copy.texture) return nullptr;
      SDL_SetTextureScaleMode(copy.texture.get(), SDL_ScaleModeLinear);
      // A new texture has no defined content, so what was reported as changed is not enough.
      change = {0, 0, copy.width, copy.height};
    }
    if (change.width > 0) {
      const SDL_Rect part{change.x, change.y, change.width, change.height};
      // Starts at the first changed pixel, while the step from row to row is still that of the
      // whole picture, four bytes a pixel.
      SDL_UpdateTexture(copy.texture.get(), &part, original->Pixels().Row(part.y) + part.x,
                        copy.width * 4);
    }
    return copy.texture.get();
  }

  // The library refuses a whole batch when one texture coordinate is not within 0 and 1.
  std::span<const Vertex> Inside(std::span<const Vertex> quads) {
    // The result is either the span that was given or one over `pieces`, which the next call
    // overwrites. It has to be used before that.
    const auto isInside = [](const Vertex& vertex) {
      const Vector2 t = vertex.texture;
      return t.x >= 0 && t.y >= 0 && t.x <= 1 && t.y <= 1;
    };
    if (std::ranges::all_of(quads, isInside)) return quads;
    pieces.clear();
    for (size_t i = 0; i + 4 <= quads.size(); i += 4) {
      // Repeats forgives a small rounding: a quad that reaches 1.0005 is only clamped below, while
      // one that reaches 1.5 is cut.
      if (Tiles::Repeats(&quads[i])) {
        Tiles::Cut(&quads[i], pieces);
        continue;
      }
      for (Vertex vertex : quads.subspan(i, 4)) {
        vertex.texture = {std::clamp(vertex.texture.x, 0.0f, 1.0f),
                          std::clamp(vertex.texture.y, 0.0f, 1.0f)};
        pieces.push_back(vertex);
      }
    }
    return pieces;
  }

  // A list that is smaller than the window stands in its middle.
  SDL_Rect Frame(const DrawList& list) const {
    int width = 0, height = 0;
    SDL_GetRendererOutputSize(renderer.get(), &width, &height);
    // A list 640 wide in a window 1000 wide begins at 180. The list keeps its size in pixels and
    // is not scaled.
    return {(width - list.Width()) / 2, (height - list.Height()) / 2, list.Width(), list.Height()};
  }

  void Clear() {
    SDL_SetRenderDrawColor(renderer.get(), 0, 0, 0, 255);
    SDL_RenderClear(renderer.get());
  }

  void Paint(const DrawList& list, Colour32 background, bool hasChanged) {
    // An unchanged frame that is only shown again reuses the finished picture, which spares the
    // slow part.
    if (hasChanged) {
      painter->Draw(list, background);
      painted->Replace(painter->Picture());
    }
    SDL_Texture* texture = Find(painted);
    SDL_SetTextureBlendMode(texture, SDL_BLENDMODE_NONE);
    Clear();
    const SDL_Rect frame = Frame(list);
    SDL_RenderCopy(renderer.get(), texture, nullptr, &frame);
  }

  void Draw(const DrawList& list, Colour32 background) {
    Clear();
    const SDL_Rect frame = Frame(list);
    // Moves the origin to the corner of the frame, so that vertices and clips of the list need no
    // shifting. The fill below covers just the frame, and the rest stays black.
    SDL_RenderSetViewport(renderer.get(), &frame);
    SDL_SetRenderDrawColor(renderer.get(), background.r, background.g, background.b, 255);
    SDL_RenderFillRect(renderer.get(), nullptr);
    for (const DrawList::Batch& batch : list.Batches()) {
      DrawBatch(batch, std::span(list.Vertices()).subspan(batch.first, batch.count));
    }
    // Clip and viewport hold until they are set again, and would otherwise carry over into the
    // next frame.
    SDL_RenderSetClipRect(renderer.get(), nullptr);
    SDL_RenderSetViewport(renderer.get(), nullptr);
  }

  void DrawBatch(const DrawList::Batch& batch, std::span<const Vertex> vertices) {
    SDL_Texture* texture = Find(batch.texture);
    const PixelRect& part = batch.clip;
    const SDL_Rect clip{part.left, part.top, part.right - part.left, part.bottom - part.top};
    // An empty clip shows nothing, so the batch is left out.
    if (!texture || clip.w <= 0 || clip.h <= 0) return;
    SDL_RenderSetClipRect(renderer.get(), &clip);
    SDL_SetTextureBlendMode(
        texture, batch.blend == Blend::Additive ? SDL_BLENDMODE_ADD : SDL_BLENDMODE_BLEND);
    const auto quads = Inside(vertices);
    const Vertex* first = quads.data();
    const auto count = static_cast<int>(quads.size());
    // SDL reads positions, colours and texture coordinates straight from the vertices, stepping by
    // the size of a Vertex. Four vertices make a quad of two triangles, hence six indices for each
    // four.
    SDL_RenderGeometryRaw(renderer.get(), texture, &first->position.x, sizeof(Vertex),
                          reinterpret_cast<const SDL_Color*>(&first->colour), sizeof(Vertex),
                          &first->texture.x, sizeof(Vertex), count, Indices(quads.size() / 4),
                          count / 4 * 6, sizeof(int));
  }

  const int* Indices(size_t quads) {
    // The list only grows, because the indices of a small batch are the beginning of those of a
    // large one. Two quads give 0 1 2 0 2 3 and 4 5 6 4 6 7.
    for (auto quad = static_cast<int>(indices.size() / 6); indices.size() < quads * 6; ++quad) {
      for (const int corner : {0, 1, 2, 0, 2, 3}) indices.push_back(quad * 4 + corner);
    }
    return indices.data();
  }
};

WindowRenderer::WindowRenderer(const std::string& title, int width, int height, bool paints)
    : parts_(std::make_unique<Parts>()) {
  // The last argument leaves a value alone that is set already.
  SDL_setenv("MESA_SHADER_CACHE_DISABLE", "true", 0);  // on a full disk it ends the program
  SDL_SetHint(SDL_HINT_IME_INTERNAL_EDITING, "1");     // the input method shows what is composed
  if (!HasDisplay()) throw Error("window: there is no display");
  // Needs the video system that HasDisplay has just started, and comes before the window is made
  // with the result.
  FitToDisplay(width, height);
  parts_->window.reset(SDL_CreateWindow(title.c_str(), SDL_WINDOWPOS_CENTERED,
                                        SDL_WINDOWPOS_CENTERED, width, height,
                                        SDL_WINDOW_RESIZABLE | SDL_WINDOW_ALLOW_HIGHDPI));
  if (!parts_->window) throw Error("window: it cannot be opened");
  parts_->renderer.reset(SDL_CreateRenderer(parts_->window.get(), -1, 0));
  if (!parts_->renderer) throw Error("window: nothing can be drawn in it");
  SDL_RendererInfo info;
  SDL_GetRendererInfo(parts_->renderer.get(), &info);
  // Asked only now because the OpenGL context, if there is one, comes with the renderer.
  parts_->hasCard = !(info.flags & SDL_RENDERER_SOFTWARE) && !IsDrawnByProcessor();
  if (paints && !parts_->hasCard) parts_->painter.emplace();
  // Uses the size in pixels of the output, which on a dense display is more than the window was
  // asked to have.
  Screen::FitInto(Width(), Height());
}

// Stands here because Parts is complete only in this file, and its unique_ptr needs that to delete
// it.
WindowRenderer::~WindowRenderer() = default;

int WindowRenderer::Width() const {
  int width = 0;
  SDL_GetRendererOutputSize(parts_->renderer.get(), &width, nullptr);
  return width;
}

int WindowRenderer::Height() const {
  int height = 0;
  SDL_GetRendererOutputSize(parts_->renderer.get(), nullptr, &height);
  return height;
}

void WindowRenderer::SetFullScreen(bool on) {
  // The desktop kind covers the screen without switching the display to another mode.
  SDL_SetWindowFullscreen(parts_->window.get(), on ? SDL_WINDOW_FULLSCREEN_DESKTOP : 0);
}

void WindowRenderer::SetIcon(Image icon) {
  const int pitch = icon.Width() * static_cast<int>(sizeof(Colour32));
  // The surface only borrows the pixels of `icon`, which lives until the function returns, after
  // the surface has been freed.
  SDL_Surface* surface = SDL_CreateRGBSurfaceWithFormatFrom(
      icon.Row(0), icon.Width(), icon.Height(), 32, pitch, SDL_PIXELFORMAT_RGBA32);
  SDL_SetWindowIcon(parts_->window.get(), surface);
  SDL_FreeSurface(surface);
}

void WindowRenderer::Hide() { SDL_HideWindow(parts_->window.get()); }

bool WindowRenderer::HasCard() const { return parts_->hasCard; }

// Without a card the library would only pretend, by waiting.
bool WindowRenderer::SetVerticalSync(bool on) {
  // True only when the display really sets the pace; otherwise the caller has to limit the frame
  // rate by other means.
  return parts_->hasCard && SDL_RenderSetVSync(parts_->renderer.get(), on ? 1 : 0) == 0;
}

void WindowRenderer::Draw(const DrawList& list, Colour32 background) {
  // A picture that stands still is shown again now and then, for a window that was covered.
  constexpr uint64_t kMillisecondsToShowAgain = 500;
  // The frame's place is compared too, so a resized window is drawn anew even if the list is the
  // same.
  const bool hasChanged = parts_->appearance.Take(list, background, parts_->Frame(list));
  if (!hasChanged && SDL_GetTicks64() - parts_->shownAt < kMillisecondsToShowAgain) return;
  parts_->shownAt = SDL_GetTicks64();
  if (parts_->painter) {
    parts_->Paint(list, background, hasChanged);
  } else {
    // Draws everything again even for an unchanged list, since the back buffer cannot be relied on
    // after it has been presented.
    parts_->Draw(list, background);
  }
  SDL_RenderPresent(parts_->renderer.get());
  // Frees the SDL textures of pictures that nobody holds any more. Skipped frames do not get here,
  // so copies may last a little longer than their originals.
  std::erase_if(parts_->copies, [](const auto& entry) { return entry.second.original.expired(); });
}

Image WindowRenderer::Picture() const {
  Image image(Width(), Height());
  // Reads the whole output, the black border beside the frame included, with rows that follow each
  // other without gaps.
  SDL_RenderReadPixels(parts_->renderer.get(), nullptr, SDL_PIXELFORMAT_RGBA32, image.Row(0),
                       image.Width() * 4);
  return image;
}

}  // namespace engine
