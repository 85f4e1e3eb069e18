using Engine;

namespace BoxRunner;

/// <summary>Leaves pale pictures of the runner behind while he slides.</summary>
public sealed class Ghost : Component
{
    /// <summary>From one to the next, in seconds.</summary>
    public float createTime = 2 / 60f;

    public float alpha = 0.5f;
    public float fadeoutTime = 0.2f;
    public Material material = null!;
    public PlayerControl playerControl = null!;

    private readonly List<GhostObject> ghosts = [];
    private readonly Stack<GhostObject> idle = [];
    private float time;

    protected override void OnLateUpdate()
    {
        for (var i = ghosts.Count - 1; i >= 0; i--)
            if (!ghosts[i].Fade(Time.Step, fadeoutTime, alpha))
            {
                idle.Push(ghosts[i]);
                ghosts.RemoveAt(i);
            }

        time = playerControl.moveBoolIng ? time + Time.Step : 0;
        if (time < createTime)
            return;

        time %= createTime;
        var ghost = idle.Count > 0 ? idle.Pop() : new GhostObject(Scene.Create("Ghost", playerControl.Object), material);
        ghost.Show(Object, fadeoutTime);
        ghosts.Add(ghost);
    }

    /// <summary>A figure as it stood at one moment.</summary>
    private sealed class GhostObject(SceneObject root, Material material)
    {
        private readonly List<MeshRenderer> parts = [];
        private readonly List<MeshRenderer> originals = [];
        private float remainingTime;

        public void Show(SceneObject figure, float seconds)
        {
            remainingTime = seconds;
            root.Active = true;
            originals.Clear();
            originals.AddRange(figure.FindAll<MeshRenderer>(In.Children));
            for (var i = 0; i < Math.Max(originals.Count, parts.Count); i++)
            {
                if (i == parts.Count)
                    parts.Add(AddPart());
                parts[i].Mesh = i < originals.Count ? originals[i].Mesh : null;
                if (parts[i].Mesh == null)
                    continue;

                var (part, original) = (parts[i].Transform, originals[i].Transform);
                (part.Position, part.Rotation, part.LocalScale) = (original.Position, original.Rotation, original.Scale);
            }
        }

        /// <returns>False when nothing of it is left.</returns>
        public bool Fade(float seconds, float of, float from)
        {
            remainingTime -= seconds;
            var color = Color.White with { A = from * MathF.Max(0, remainingTime / of) };
            foreach (var part in parts)
                part.Values.Set("_Color", color);
            return root.Active = remainingTime > 0;
        }

        private MeshRenderer AddPart()
        {
            var part = Scene.Create("Part", root).Add<MeshRenderer>();
            part.Materials.Add(material);
            (part.CastsShadows, part.ReceivesShadows) = (false, false);
            return part;
        }
    }
}
