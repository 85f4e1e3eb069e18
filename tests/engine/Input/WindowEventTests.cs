using SDL;
using static SDL.SDL3;

namespace Engine.Tests;

public sealed class WindowEventTests : EngineTest
{
    [Fact]
    public unsafe void Only_a_window_that_was_minimised_comes_back()
    {
        using var window = new Window("Events");
        var paused = new List<bool>();
        App.Paused += paused.Add;
        foreach (var kind in (SDL_EventType[])[
            SDL_EventType.SDL_EVENT_WINDOW_MAXIMIZED, SDL_EventType.SDL_EVENT_WINDOW_RESTORED,
            SDL_EventType.SDL_EVENT_WINDOW_MINIMIZED, SDL_EventType.SDL_EVENT_WINDOW_MAXIMIZED, SDL_EventType.SDL_EVENT_WINDOW_RESTORED])
        {
            var happened = new SDL_Event { type = (uint)kind };
            SDL_PushEvent(&happened);
        }

        Game.Run(window, frames: 1);
        Assert.Equal([true, false], paused);
    }
}
