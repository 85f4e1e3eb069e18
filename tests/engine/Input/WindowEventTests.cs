using System.Diagnostics;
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

    [Fact]
    public void A_signal_to_end_is_heard_as_if_the_window_were_closed()
    {
        if (OperatingSystem.IsWindows())
            return;

        using var window = new Window("Signals");
        var isTold = false;
        App.Quitting += () => isTold = true;
        MainThread.Post(static () => Process.Start("kill", [$"{Environment.ProcessId}"]).Dispose());
        Game.Run(window);
        Assert.True(isTold);
    }

    [Fact]
    public void The_mouse_moves_nobody_elses_finger()
    {
        var seen = Watch(
            static () => PushMouse(SDL_EventType.SDL_EVENT_MOUSE_MOTION, 100),
            static () =>
            {
                PushFinger(SDL_EventType.SDL_EVENT_FINGER_DOWN, id: 7, 300);
                PushMouse(SDL_EventType.SDL_EVENT_MOUSE_MOTION, 10);
            },
            static () => PushFinger(SDL_EventType.SDL_EVENT_FINGER_UP, id: 7, 300),
            static () => PushMouse(SDL_EventType.SDL_EVENT_MOUSE_MOTION, 50));
        Assert.Equal(["100:", "300: Began 300", "300: Ended 300", "50:"], seen);
    }

    [Theory]
    [InlineData(SDL_EventType.SDL_EVENT_WINDOW_FOCUS_LOST)]
    [InlineData(SDL_EventType.SDL_EVENT_FINGER_CANCELED)]
    public void A_finger_that_was_called_off_ends_no_other_touch(SDL_EventType kind)
    {
        var seen = Watch(
            static () => PushFinger(SDL_EventType.SDL_EVENT_FINGER_DOWN, id: 7, 300),
            () => Push(new SDL_Event { type = (uint)kind }),
            static () => PushFinger(SDL_EventType.SDL_EVENT_FINGER_DOWN, id: 8, 400),
            static () =>
            {
                PushFinger(SDL_EventType.SDL_EVENT_FINGER_MOTION, id: 7, 500);
                PushFinger(SDL_EventType.SDL_EVENT_FINGER_UP, id: 7, 500);
            },
            static () => PushFinger(SDL_EventType.SDL_EVENT_FINGER_UP, id: 8, 400));
        Assert.Equal(["300: Began 300", "300:", "400: Began 400", "400: Stationary 400", "400: Ended 400"], seen);
    }

    [Fact]
    public void A_click_that_comes_twice_at_once_counts_once_but_one_elsewhere_counts()
    {
        var seen = Watch([.. Enumerable.Repeat(static () => { }, 10).Prepend(static () =>
        {
            foreach (var (time, x) in ((ulong, float)[])[(1000, 100), (1000, 100), (1000, 200), (1200, 200)]) // milliseconds
            {
                PushButton(isDown: true, time, x);
                PushButton(isDown: false, time, x);
            }
        })]);
        Assert.Equal(3, seen.Count(static frame => frame.Contains("Began")));
    }

    /// <summary>Does something before each frame, and tells what is then known of the mouse and of all touches.</summary>
    private static List<string> Watch(params Action[] frames)
    {
        using var window = new Window("Events");
        var watch = Scene.Create("Watch").Add<Watcher>();
        watch.Frames = frames;
        Game.Run(window, frames.Length + 1);
        return watch.Seen;
    }

    private static unsafe void Push(SDL_Event happened) => SDL_PushEvent(&happened);

    private static void PushMouse(SDL_EventType kind, float x) => Push(new SDL_Event { motion = new SDL_MouseMotionEvent { type = kind, x = x, y = 100 } });

    private static void PushButton(bool isDown, ulong time, float x) => Push(new SDL_Event
    {
        button = new SDL_MouseButtonEvent
        {
            type = isDown ? SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN : SDL_EventType.SDL_EVENT_MOUSE_BUTTON_UP,
            button = (byte)SDLButton.SDL_BUTTON_LEFT, down = isDown, timestamp = time * 1_000_000, x = x, y = 100,
        },
    });

    private static void PushFinger(SDL_EventType kind, int id, float x) =>
        Push(new SDL_Event { tfinger = new SDL_TouchFingerEvent { type = kind, fingerID = (SDL_FingerID)id, x = x / Screen.Width, y = 0.5f } });

    public sealed class Watcher : Component
    {
        [NotStored]
        public Action[] Frames = [];

        [NotStored]
        public List<string> Seen = [];

        private int frame;

        protected override void OnUpdate()
        {
            if (frame > 0)
                Seen.Add($"{Input.Pointer.X:0}:{string.Concat(Input.Touches.Select(static touch => $" {touch.Phase} {touch.Position.X:0}"))}");
            if (frame < Frames.Length)
                Frames[frame++]();
        }
    }
}
