// The game without a zone, windows written in the test, and a list of what their buttons and storyboards said.
#pragma once

#include <functional>
#include <string>
#include <utility>

#include "game/UI/Plova/Controls/Button.h"
#include "game/UI/Plova/UIManager.h"
#include "game/UI/Plova/Window.h"
#include "tests/game/Game.h"

class WindowGame : public Game {
protected:
    // A mouse needs a picture to point at.
    explicit WindowGame(bool draw = false) {
        host::Options options = host::options();
        options.draw = draw;
        host::start(options);
        DVDInit();
        Open();
        Frames(3);  // until the remote is connected
        for (const auto* id :
             {&Plova::MsgButtonOnClick, &Plova::MsgButtonOnRelease, &Plova::MsgButtonOnBack, &Plova::MsgButtonOnNav}) {
            m_ear.LinkMsg(*id);
        }
    }

    static Plova::UIManager& Windows() { return *Plova::UIManager::GetInstance(); }
    static bool Load(const char* name, const std::string& xaml, const char* parent = nullptr,
                     const char* element = nullptr) {
        return Windows().LoadWindow(xaml, "test.xaml", name, parent, element);
    }
    static Plova::UIElement& Find(const char* element, const char* window = "w") {
        return *Windows().FindElement(window, element);
    }

    // A button of 100 by 50 that clicks with its name.
    static std::string ButtonAt(const std::string& name, int x, int y, const std::string& more = "",
                                const std::string& inside = "") {
        return "<Button x:Name='" + name + "' OnClick='[Game]" + name + "' Margin='" + std::to_string(x) + "," +
               std::to_string(y) + "' Width='100' Height='50' HorizontalAlignment='Left' VerticalAlignment='Top' " +
               more + ">" + inside + "</Button>";
    }
    static std::string Focused(const char* window = "w", uint32_t remote = 0) {
        const Plova::Button* button = Windows().GetWindow(window)->GetNavigator().GetButton(remote);
        return button ? button->NameString : "";
    }

    // For storyboards; the user data is the fixture.
    static void Ended(const char* storyboard, bool stopped, void* self) {
        static_cast<WindowGame*>(self)->Hear(storyboard + std::string(stopped ? ":stopped" : ":ended"));
    }
    std::string Heard() { return std::exchange(m_heard, ""); }
    std::function<void(const std::string&)> whenHeard;

private:
    void Hear(const std::string& word) {
        m_heard += (m_heard.empty() ? "" : " ") + word;
        if (whenHeard) whenHeard(word);
    }

    struct Ear : RWS::CEventHandler {
        explicit Ear(WindowGame& owner) : game(owner) {}
        void HandleEvents(RWS::CMsg& msg) override {
            const char* kind = msg == Plova::MsgButtonOnRelease ? "release:"
                               : msg == Plova::MsgButtonOnBack  ? "back:"
                               : msg == Plova::MsgButtonOnNav   ? "nav:"
                                                                : "";
            game.Hear(kind + std::string(static_cast<const char*>(msg.pData)));
        }
        WindowGame& game;
    } m_ear{*this};
    std::string m_heard;
};
