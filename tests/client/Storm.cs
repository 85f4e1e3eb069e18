using System.Numerics;
using Engine;
using MiniGames.Tests;

namespace Client.Tests;

/// <summary>Three careless fingers in a game, while dialogs open and the level starts over in the middle of what they do.</summary>
internal sealed class Storm(PlayedClient client, int seed)
{
    private const int Fingers = 3;
    private const int Remembered = 12;
    private const int Patience = 30; // frames that a dialog stays

    private static readonly string[] waysOn = ["/Menu/Dialog/Buttons/GoOn", "/Result/Panel/Again", "/Result/Panel/Main"];

    private readonly Random chance = new(seed);
    private readonly RandomPlayer player = new(seed);
    private readonly Vector2?[] places = new Vector2?[Fingers]; // of those that touch
    private readonly Vector2[] goals = new Vector2[Fingers];
    private readonly Queue<string> done = [];
    private int dialogFrames;

    public int Frame { get; private set; }

    /// <summary>What was done last, for who looks for a fault.</summary>
    public string Last => string.Join("; ", done);

    private static bool IsDialogOpen => PlayedClient.Shows("/Menu") || PlayedClient.Shows("/Result");

    /// <summary>Does in one frame whatever comes to its mind.</summary>
    public void Step()
    {
        Frame++;
        for (var finger = 0; finger < Fingers; finger++)
            Use(finger);

        CloseWaysOut();
        dialogFrames = IsDialogOpen ? dialogFrames + 1 : 0;
        if (dialogFrames > 0 && dialogFrames % Patience == 0)
            GoOn();
        else if (dialogFrames == 0 && chance.Next(150) == 0)
            Interrupt();

        client.RunFrames();
    }

    /// <summary>Lifts all fingers, and begins the level anew, also where a result is on its way.</summary>
    public void Calm()
    {
        for (var finger = 0; finger < Fingers; finger++)
            if (places[finger] != null)
                Lift(finger);
        for (var (calm, tries) = (0, 0); calm < 5 && tries < 30; tries++) // as long as a result may take
        {
            CloseWaysOut();
            calm = IsDialogOpen ? 0 : calm + 1;
            if (IsDialogOpen)
                GoOn();
            else
                Press("/Playing/Header/Again");
            client.Run(0.4f);
        }
    }

    /// <summary>Nobody leaves the game, or goes on to the next level.</summary>
    private static void CloseWaysOut()
    {
        Close("/Menu/Dialog/Buttons/Home");
        Close("/Result/Panel/Home");
        if (PlayedClient.Shows("/Result/Panel/Again"))
            Close("/Result/Panel/Main");

        static void Close(string path)
        {
            if (Scene.Find(path) is var button && button != null)
                button.Active = false;
        }
    }

    private void Use(int finger)
    {
        if (places[finger] is not { } place)
        {
            if (chance.Next(finger == 0 ? 10 : 40) == 0)
                Touch(finger, player.PickPoint());
        }
        else if (chance.Next(30) == 0)
        {
            if (chance.Next(2) == 0)
                Move(finger, player.PickPoint()); // in the frame in which it is lifted
            Lift(finger);
        }
        else if (chance.Next(4) != 0)
        {
            var way = goals[finger] - place;
            if (way.Length() < 1)
                goals[finger] = player.PickPoint();
            else
                Move(finger, place + (way * MathF.Min(1, 30 / way.Length())));
        }
    }

    private void Interrupt()
    {
        switch (chance.Next(5))
        {
            case 0 or 1:
                Note("Escape");
                Input.Post(new InputEvent(InputKind.KeyDown, Key: Key.Escape));
                Input.Post(new InputEvent(InputKind.KeyUp, Key: Key.Escape));
                break;
            case 2:
                Note("the window loses the keyboard");
                Input.Post(new InputEvent(InputKind.FocusLost));
                Input.Post(new InputEvent(InputKind.FocusGained));
                Array.Clear(places);
                break;
            case 3:
                Press("/Playing/Pause");
                break;
            default:
                Press("/Playing/Header/Again");
                break;
        }
    }

    private void GoOn()
    {
        if (Array.Find(waysOn, PlayedClient.Shows) is { } button)
            Press(button);
    }

    /// <summary>By one more finger.</summary>
    private void Press(string button)
    {
        if (!PlayedClient.Shows(button))
            return;

        Note(button);
        Input.Post(new InputEvent(InputKind.Down, client.PointOf(button), Fingers));
        Input.Post(new InputEvent(InputKind.Up, client.PointOf(button), Fingers));
    }

    private void Touch(int finger, Vector2 place)
    {
        Note($"{finger} down at {place:0}");
        (places[finger], goals[finger]) = (place, player.PickPoint());
        Input.Post(new InputEvent(InputKind.Down, place, finger));
    }

    private void Move(int finger, Vector2 place)
    {
        places[finger] = place;
        Input.Post(new InputEvent(InputKind.Move, place, finger));
    }

    private void Lift(int finger)
    {
        Note($"{finger} up at {places[finger]:0}");
        Input.Post(new InputEvent(InputKind.Up, places[finger]!.Value, finger));
        places[finger] = null;
    }

    private void Note(string what)
    {
        done.Enqueue($"{Frame} {what}");
        if (done.Count > Remembered)
            done.Dequeue();
    }
}
