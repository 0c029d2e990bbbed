// What windows cost: loading against the XML parser alone, drawing against the same boxes and texts drawn by hand,
// and storyboards against bare interpolations.
#include <benchmark/benchmark.h>

#include <cstdio>
#include <filesystem>
#include <pugixml.hpp>
#include <string>
#include <vector>

#include "bench/Timing.h"
#include "game/QuorveFrameWork/Memory.h"
#include "game/System/Locale/Locale.h"
#include "game/System/mainloop/MainLoop.h"
#include "game/System/startup/StartUp.h"
#include "game/UI/Plova/Render.h"
#include "game/UI/Plova/UIManager.h"
#include "platform/gx/gx.h"
#include "platform/host/host.h"
#include "platform/rw/draw/RwCamera.h"
#include "platform/rw/draw/RwIm2D.h"
#include "platform/rw/draw/RwRenderState.h"

namespace {

// Multiplied, these give 400 tracks. MakeWindow writes that many into any window, and
// MeasureStoryboards makes as many bare ones, so both sides of the comparison move the same
// number.
constexpr int kStoryboards = 40, kTracks = 10;

// Fifteen columns 45 apart and twenty rows 25 apart. Index 47 is column 2 of row 3, so it lands at
// (90, 75). Index 300 comes back to (0, 0), so larger windows stack their elements in layers.
RwV2d PlaceOf(int index) { return {static_cast<float>(index % 15 * 45), static_cast<float>(index / 15 % 20 * 25)}; }

// Every third element is a text.
std::string MakeWindow(int elements) {
    std::string xaml = "<Window>\n<Window.Resources>\n";
    for (int storyboard = 0; storyboard < kStoryboards; ++storyboard) {
        xaml += "<Storyboard x:Key=\"S" + std::to_string(storyboard) + "\">\n";
        for (int track = 0; track < kTracks; ++track) {
            // The remainder keeps each target among the elements that exist. With 300 elements,
            // tracks 300 to 399 return to Element0 to Element99, which are therefore animated by
            // two storyboards each.
            xaml += "  <DoubleAnimationUsingKeyFrames Storyboard.TargetName=\"Element" +
                    std::to_string((storyboard * kTracks + track) % elements) +
                    R"x(" Storyboard.TargetProperty="(UIElement.Opacity)">
    <SplineDoubleKeyFrame KeyTime="0:0:0" Value="1"/>
    <SplineDoubleKeyFrame KeyTime="0:0:0.5" Value="0.25"/>
    <SplineDoubleKeyFrame KeyTime="0:0:1" Value="1"/>
  </DoubleAnimationUsingKeyFrames>
)x";
        }
        xaml += "</Storyboard>\n";
    }
    xaml += "</Window.Resources>\n<Grid>\n";
    for (int i = 0; i < elements; ++i) {
        xaml += i % 3 ? R"(  <Rectangle Fill="#FF808080" Width="20")"
                      : R"(  <TextBlock FontSize="16" Width="200" Text="ui_Name_Earth_02")";
        // The coordinates are whole numbers, and the casts make to_string write "45" and not
        // "45.000000".
        xaml += " x:Name=\"Element" + std::to_string(i) + "\" Margin=\"" + std::to_string(int(PlaceOf(i).x)) + "," +
                std::to_string(int(PlaceOf(i).y)) +
                R"(,0,0" Height="20" HorizontalAlignment="Left" VerticalAlignment="Top"/>)"
                "\n";
    }
    return xaml + "</Grid>\n</Window>\n";
}

void MeasureLoading(Plova::UIManager& windows) {
    const std::string xaml = MakeWindow(1050);
    // The document is a temporary, so the time includes freeing the tree as well as parsing. That
    // matches the loading below, which also removes what it has made.
    const double bare = BestNanoseconds(50, [&] { pugi::xml_document().load_buffer(xaml.data(), xaml.size()); });
    // The window is removed within the run, so every run starts without a window named "big". The
    // update passes no time and is measured along with the rest.
    const double loading = BestNanoseconds(50, [&] {
        windows.LoadWindow(xaml, "bench.xaml", "big");
        windows.RemoveWindow("big");
        windows.Update(0);
    });
    std::printf("loading and removing %zu KB: %.2f ms, %.1f x the parser alone (at most 2)\n", xaml.size() / 1024,
                loading * 1e-6, loading / bare);
}

// Draws the layout of MakeWindow with direct calls. Size, colour, text and the rule of three must
// follow that function, or the ratio compares different pictures.
void DrawByHand(int elements) {
    const RwV2d scale = Plova::Render::GetScale();
    const char16_t* text = Locale::FindString("ui_Name_Earth_02");
    Plova::Render::SetStates();
    RwRenderStateSet(rwRENDERSTATETEXTURERASTER, nullptr);
    for (int i = 0; i < elements; ++i) {
        // Positions and sizes are in the units of the window, and both are multiplied by the scale
        // to reach those of the screen.
        const RwV2d at{PlaceOf(i).x * scale.x, PlaceOf(i).y * scale.y};
        const auto corner = [&](float x, float y) {
            return RwIm2DVertex{at.x + x * scale.x, at.y + y * scale.y, 0, 128, 128, 128};
        };
        // Strip order: top left, bottom left, top right, bottom right. The two triangles share the
        // edge between the middle corners. The side of 20 and the grey of 128 are the Width,
        // Height and #808080 of the window's rectangles.
        const RwIm2DVertex box[] = {corner(0, 0), corner(0, 20), corner(20, 0), corner(20, 20)};
        if (i % 3) {
            RwIm2DRenderPrimitive(rwPRIMTYPETRISTRIP, box, 4);
        } else {
            Font::FindFont(nullptr)->Print(text, &at, 12 * scale.y, &Plova::kWhite);
        }
    }
}

void MeasureDrawing(Plova::UIManager& windows, int elements) {
    // Both ways of drawing go through this one lambda, so the cost of reading the pixel back is in
    // both times.
    const auto measure = [](auto draw) {
        return BestNanoseconds(50, [&] {
            uint8_t pixel[3];
            draw();
            gx::readPixels({0, 0, 1, 1}, pixel);  // waits until all is drawn
        });
    };
    // Immediate drawing needs a camera that has begun its update, so both measurements stay
    // between this call and RwCameraEndUpdate.
    RwCamera* camera = RwCameraBeginUpdate(RWS::MainLoop::GetUpdateData()->Camera);
    const double bare = measure([&] { DrawByHand(elements); }), drawing = measure([&] { windows.Render(); });
    RwCameraEndUpdate(camera);
    std::printf("%d elements: %.2f ms, %.2f x the same by hand (at most 1.3)\n", elements, drawing * 1e-6,
                drawing / bare);
}

void MeasureStoryboards(Plova::UIManager& windows) {
    constexpr int kTicks = 300;
    constexpr float kTick = 1 / 30.0f;
    // The time is never set back, so the value runs on past its end: after 300 ticks of 1/30 s it
    // is about 1 + 10 * -0.75 = -6.5. That doesn't matter here, since the arithmetic costs the
    // same.
    struct Bare {
        float fromTime = 0, toTime = 1, from = 1, to = 0.25f, time = 0, value = 0;
    };
    std::vector<Bare> tracks(kStoryboards * kTracks);
    const double bare = BestNanoseconds(30, [&] {
        for (int tick = 0; tick < kTicks; ++tick) {
            for (Bare& track : tracks) {
                track.time += kTick;
                track.value = track.from +
                              (track.time - track.fromTime) / (track.toTime - track.fromTime) * (track.to - track.from);
            }
            // Nobody reads the values, and without this the compiler could drop the loops that
            // work them out.
            benchmark::DoNotOptimize(tracks.data());
        }
    });
    // A storyboard lasts one second and a run lasts ten, so without the loop they would have ended
    // early and later ticks would measure nothing.
    for (int i = 0; i < kStoryboards; ++i)
        windows.StartAnimation("w", ("S" + std::to_string(i)).c_str(), {.loop = true});
    const double playing = BestNanoseconds(30, [&] {
        for (int tick = 0; tick < kTicks; ++tick) windows.Update(kTick);
    });
    // A run covers all the ticks, so its nanoseconds are divided by 300 before they become
    // microseconds.
    std::printf("%zu tracks: %.1f us a tick, %.1f x bare interpolations (at most 3)\n", tracks.size(),
                playing / kTicks * 1e-3, playing / bare);
}

}  // namespace

int main() {
    constexpr int kElements = 300;
    MemHandlerOpen();
    host::Options options;
    options.nand = std::filesystem::temp_directory_path() / "bench_windows";
    options.virtualTime = true;
    host::start(options);
    RWS::StartUp::Open();
    RWS::StartUp::Frame();

    // The manager is fetched after StartUp::Open and used until StartUp::Close. The window "w"
    // must be loaded before the last two measurements, as one draws it and the other starts its
    // storyboards by that name.
    Plova::UIManager& windows = *Plova::UIManager::GetInstance();
    MeasureLoading(windows);
    windows.LoadWindow(MakeWindow(kElements), "bench.xaml", "w");
    MeasureDrawing(windows, kElements);
    MeasureStoryboards(windows);

    RWS::StartUp::Close();
    host::stop();
}
