using SDL;
using Vortan.Engine.Desktop;
using Vortan.Engine.Drawing;
using Vortan.Engine.Input;
using Vortan.Tests;
using static SDL.SDL3;

namespace Vortan.Engine.Tests;

/// <summary>
/// What the window system tells, as the game hears it. The gamepad is a virtual one; nothing here needs a display. All
/// tests that call the window system stand here: it crashes when two threads start it at once, and classes run side by side.
/// </summary>
public unsafe class DeviceTests
{
    private readonly InputQueue input = new();

    // A wide window in which the picture stands in the middle, on a screen with two pixels for each unit.
    private readonly InputDevices devices = new() { Place = ((1000, 800), (200, 0, 600, 800), 2) };

    public DeviceTests() => input.AllowFingers(this, true);

    [Fact]
    public void MouseAndFingersMeetInThePicture()
    {
        // Fingers and pens also come as a mouse that the system makes of them.
        foreach (var copy in new[] { SDL_TOUCH_MOUSEID, SDL_PEN_MOUSEID })
            Tell(
                new SDL_Event
                {
                    button = new()
                    {
                        type = SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN,
                        which = copy,
                        button = 1,
                        x = 250,
                        y = 100,
                    },
                }
            );
        Tell(
            new SDL_Event
            {
                button = new()
                {
                    type = SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN,
                    button = 1,
                    x = 150,
                    y = 100,
                },
            }
        );
        Tell(
            new SDL_Event
            {
                tfinger = new()
                {
                    type = SDL_EventType.SDL_EVENT_FINGER_DOWN,
                    fingerID = (SDL_FingerID)77,
                    x = .5f,
                    y = .25f,
                },
            }
        );
        input.NextFrame();
        Assert.Equal([new(0, TouchPhase.Began, new(100, 600), default), new(1, TouchPhase.Began, new(300, 600), default)], input.Touches);
    }

    [Fact]
    public void AnInputMethodShowsWhatItComposesAndThenTypesIt()
    {
        fixed (byte* composed = "かわ\0"u8)
            Tell(
                new SDL_Event
                {
                    edit = new() { type = SDL_EventType.SDL_EVENT_TEXT_EDITING, text = composed },
                }
            );
        Assert.Equal("かわ", input.Composition);
        fixed (byte* nothing = "\0"u8)
            Tell(
                new SDL_Event
                {
                    edit = new() { type = SDL_EventType.SDL_EVENT_TEXT_EDITING, text = nothing },
                }
            );
        fixed (byte* typed = "川\0"u8)
            Tell(
                new SDL_Event
                {
                    text = new() { type = SDL_EventType.SDL_EVENT_TEXT_INPUT, text = typed },
                }
            );
        input.NextFrame();
        Assert.Equal([new(Key.None, "川")], input.Strokes);
        Assert.Empty(input.Composition);
    }

    [Fact]
    public void AGamepadPressesKeys()
    {
        Assert.True(SDL_Init(SDL_InitFlags.SDL_INIT_GAMEPAD), SDL_GetError());
        SDL_INIT_INTERFACE(out SDL_VirtualJoystickDesc pad);
        (pad.type, pad.naxes, pad.nbuttons) = (
            (ushort)SDL_JoystickType.SDL_JOYSTICK_TYPE_GAMEPAD,
            (ushort)SDL_GamepadAxis.SDL_GAMEPAD_AXIS_COUNT,
            (ushort)SDL_GamepadButton.SDL_GAMEPAD_BUTTON_COUNT
        );
        var id = SDL_AttachVirtualJoystick(&pad);
        Listen();
        var joystick = SDL_GetJoystickFromID(id);
        Assert.True(joystick != null, "the game did not open the gamepad");

        // Each has a key of its own, so that a fight can be played without a keyboard.
        foreach (
            var (axis, way, key) in new[]
            {
                (SDL_GamepadAxis.SDL_GAMEPAD_AXIS_LEFTX, -1, Key.Left),
                (SDL_GamepadAxis.SDL_GAMEPAD_AXIS_LEFTX, 1, Key.Right),
                (SDL_GamepadAxis.SDL_GAMEPAD_AXIS_LEFTY, 1, Key.Down),
                (SDL_GamepadAxis.SDL_GAMEPAD_AXIS_RIGHTY, -1, Key.PageUp),
                (SDL_GamepadAxis.SDL_GAMEPAD_AXIS_RIGHTY, 1, Key.PageDown),
                (SDL_GamepadAxis.SDL_GAMEPAD_AXIS_LEFT_TRIGGER, 1, Key.D3),
                (SDL_GamepadAxis.SDL_GAMEPAD_AXIS_RIGHT_TRIGGER, 1, Key.D4),
            }
        )
        {
            // A trigger rests at the lowest value.
            var rest = axis >= SDL_GamepadAxis.SDL_GAMEPAD_AXIS_LEFT_TRIGGER ? short.MinValue : (short)0;
            SDL_SetJoystickVirtualAxis(joystick, (int)axis, (short)(way * 30000));
            Listen();
            Assert.True(input.WasPressed(key), $"{axis} {way}");
            SDL_SetJoystickVirtualAxis(joystick, (int)axis, rest);
            Listen();
            Assert.False(input.IsAnythingHeld);
        }

        // The mouse's arrow is away until the mouse moves.
        Assert.False(SDL_CursorVisible());
        Tell(new SDL_Event { motion = new() { type = SDL_EventType.SDL_EVENT_MOUSE_MOTION } });
        Assert.True(SDL_CursorVisible());

        // A direction that is held repeats; other keys don't. A second gamepad, whose stick is never quite still, changes nothing.
        var before = SDL_GetTicksNS();
        SDL_SetJoystickVirtualButton(joystick, (int)SDL_GamepadButton.SDL_GAMEPAD_BUTTON_SOUTH, true);
        SDL_SetJoystickVirtualAxis(joystick, (int)SDL_GamepadAxis.SDL_GAMEPAD_AXIS_LEFTY, -30000);
        Listen();
        Assert.True(input.WasPressed(Key.Enter) && input.WasPressed(Key.Up));
        var other = SDL_AttachVirtualJoystick(&pad);
        Listen();
        SDL_SetJoystickVirtualAxis(SDL_GetJoystickFromID(other), (int)SDL_GamepadAxis.SDL_GAMEPAD_AXIS_LEFTY, 3000);
        Listen();
        SDL_DetachVirtualJoystick(other);
        Listen();
        foreach (var (seconds, isRepeated) in new[] { (0, false), (3600, true) })
        {
            devices.Repeat(input, before + (ulong)seconds * 1_000_000_000);
            input.NextFrame();
            Assert.Equal((isRepeated, true, false), (input.WasPressed(Key.Up), input.IsHeld(Key.Up), input.WasPressed(Key.Enter)));
        }

        // Pulling the plug lets go of everything, and a fight waits until the player presses something else.
        Assert.False(devices.IsAway);
        SDL_DetachVirtualJoystick(id);
        Listen();
        devices.Repeat(input, before + 7_200_000_000_000);
        input.NextFrame();
        Assert.False(input.IsAnythingHeld || input.WasPressed(Key.Up));
        Assert.True(devices.IsAway);
        var aside = SDL_AttachVirtualJoystick(&pad);
        Listen();
        SDL_SetJoystickVirtualAxis(SDL_GetJoystickFromID(aside), (int)SDL_GamepadAxis.SDL_GAMEPAD_AXIS_LEFTX, 30000);
        Listen();
        Assert.False(devices.IsAway);

        // One that was laid aside for the mouse may go.
        Tell(new SDL_Event { button = new() { type = SDL_EventType.SDL_EVENT_MOUSE_BUTTON_DOWN } });
        SDL_DetachVirtualJoystick(aside);
        Listen();
        Assert.False(devices.IsAway);
        SDL_QuitSubSystem(SDL_InitFlags.SDL_INIT_GAMEPAD);
    }

    [Fact]
    public void AMachineWithoutACameraSaysSo()
    {
        using var camera = new WebCamera();
        if (camera.Exists)
            return;
        camera.Start(256, 30);
        Texture? picture = null;
        Assert.Equal((false, false), (camera.IsAllowed, camera.TakeFrame(ref picture)));
        camera.Stop();
    }

    /// <summary>A stand-in for the desktop's own command notes what it is told.</summary>
    [Fact]
    public void ADesktopShowsNoticesAsTheyAreWritten()
    {
        if (!OperatingSystem.IsLinux())
            return;
        // Not among the temporary files: on some machines no program may run there.
        var folder = Directory.CreateDirectory(Path.Combine(AppContext.BaseDirectory, "notices"));
        var (command, told, path) = (
            Path.Combine(folder.FullName, "notify-send"),
            Path.Combine(folder.FullName, "told"),
            Environment.GetEnvironmentVariable("PATH")
        );
        File.WriteAllText(command, $"#!/bin/sh\nprintf '%s|' \"$@\" > '{told}.part' && mv '{told}.part' '{told}'\n");
        File.SetUnixFileMode(command, UnixFileMode.UserRead | UnixFileMode.UserExecute);
        try
        {
            Environment.SetEnvironmentVariable("PATH", $"{folder.FullName}:{path}");
            SystemNotice.Show("Orivane", "Stamina", "You are rested; $HOME \"waits\".");
            Patience.Until(() => File.Exists(told), static () => "The desktop is told nothing.");
            Assert.Equal("--app-name|Orivane|--|Stamina|You are rested; $HOME \"waits\".|", File.ReadAllText(told));
        }
        finally
        {
            Environment.SetEnvironmentVariable("PATH", path);
            folder.Delete(recursive: true);
        }
    }

    /// <summary>Each picture stands equally long where the screen's rate allows it.</summary>
    [Theory]
    [InlineData(60, 60, 1)]
    [InlineData(60, 30, 2)]
    [InlineData(59.8f, 30, 2)]
    [InlineData(119.88f, 60, 2)]
    [InlineData(144, 60, 1)]
    [InlineData(75, 30, 1)]
    [InlineData(50, 60, 1)]
    [InlineData(0, 60, 1)]
    public void PicturesLastWholeRefreshes(float screen, int rate, int refreshes) =>
        Assert.Equal(refreshes, Window.RefreshesOf(screen, rate));

    private void Tell(SDL_Event e) => devices.Take(e, input);

    private void Listen()
    {
        SDL_UpdateJoysticks();
        SDL_Event e;
        while (SDL_PollEvent(&e))
            devices.Take(e, input);
        input.NextFrame();
    }
}
