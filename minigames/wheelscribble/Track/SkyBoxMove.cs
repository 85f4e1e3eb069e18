using System.Numerics;
using Engine;

namespace WheelScribble;

/// <summary>Where a track can lie. The levels go through them in turn, several in each.</summary>
public sealed class Places : Component
{
    private const int Levels = 15; // in one place

    public List<SkyBoxMove> Turns = [];

    public SkyBoxMove Create(int level) => Scene.Create(Turns[(level - 1) / Levels % Turns.Count], Object);
}

/// <summary>The land along the track has no end: what the player has left far behind comes again ahead of him. Clouds drift.</summary>
public sealed class SkyBoxMove : Component
{
    private const float Length = 240; // of all that the template has
    private const float Behind = 110; // of the player, and out of sight

    public Color Sky;

    /// <summary>Of plain ground.</summary>
    public Dictionary<string, Color> TrackColors = [];

    /// <summary>What the player wears there.</summary>
    public AnimationClip? Clothes;

    /// <summary>Of the clouds, in units a second.</summary>
    public float speed = 0.5f;

    protected override void OnStart()
    {
        Camera.Main!.Background = Sky;
        Transform.Position = new Vector3(0, 0, -Length / 3);
    }

    protected override void OnLateUpdate()
    {
        var farthest = MyGameManager.Instance.changjcaozuo.Z - Behind - Transform.Position.Z;
        foreach (var thing in Object.Children)
        {
            var place = thing.Transform.LocalPosition;
            var isCloud = place.Y > 0;
            if (!isCloud && place.Z >= farthest)
                continue;

            place.Z += (isCloud ? speed * Time.Step : 0) + (place.Z < farthest ? Length : 0);
            thing.Transform.LocalPosition = place;
        }
    }
}
