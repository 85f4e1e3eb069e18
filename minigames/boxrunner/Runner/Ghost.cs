using Engine;

namespace BoxRunner;

/// <summary>Lets the runner leave pale pictures of himself behind while he slides.</summary>
public sealed class Ghost : Component
{
    /// <summary>From one to the next, in seconds.</summary>
    public float createTime = 2 / 60f;

    /// <summary>How narrow the light at their edges is, and how bright.</summary>
    public float fresnelStrength;

    public float fresnelColorStrength;
    public float alpha = 0.5f;
    public float fadeoutTime = 0.2f;

    /// <summary>How much they have of his own colours.</summary>
    public float mainTexStrength = 0.5f;

    public PlayerControl playerControl = null!;

    private GhostEffect effect = null!;
    private float time;

    protected override void OnStart() => effect = Get<GhostEffect>();

    protected override void OnLateUpdate()
    {
        time = playerControl.moveBoolIng ? time + Time.Step : 0;
        if (time < createTime)
            return;

        time %= createTime;
        effect.CreateGhostEffectObject(Color.White, fresnelStrength, fresnelColorStrength, alpha, fadeoutTime, mainTexStrength);
    }
}

/// <summary>Shows the figure below it as it stood at some moments. Such pictures stay where they are, and fade.</summary>
public sealed class GhostEffect : Component
{
    public Material ghostMaterial = null!;

    private readonly List<GhostObject> ghosts = [];
    private readonly Stack<GhostObject> idle = [];
    private SceneObject? holder;

    public void CreateGhostEffectObject(Color color, float fresnelStrength, float fresnelColorStrength, float alpha, float fadeoutTime, float mainTexStrength)
    {
        if (holder == null)
            holder = Scene.Create("Ghosts");
        var ghost = idle.Count > 0 ? idle.Pop() : new GhostObject(Scene.Create("Ghost", holder), ghostMaterial);
        ghost.Show(Object, new GhostLook(color, fresnelStrength, fresnelColorStrength, alpha, mainTexStrength), fadeoutTime);
        ghosts.Add(ghost);
    }

    protected override void OnLateUpdate()
    {
        for (var i = ghosts.Count - 1; i >= 0; i--)
            if (!ghosts[i].Fade(Time.Step))
            {
                idle.Push(ghosts[i]);
                ghosts.RemoveAt(i);
            }
    }

    protected override void OnDisable()
    {
        foreach (var ghost in ghosts)
        {
            ghost.Hide();
            idle.Push(ghost);
        }

        ghosts.Clear();
    }

    protected override void OnDestroy()
    {
        if (holder != null)
            holder.Destroy();
    }

    private readonly record struct GhostLook(Color Color, float FresnelStrength, float FresnelColorStrength, float Alpha, float MainTexStrength);

    /// <summary>The figure at one moment.</summary>
    private sealed class GhostObject(SceneObject root, Material material)
    {
        private readonly List<MeshRenderer> parts = [];
        private readonly List<MeshRenderer> originals = [];
        private GhostLook look;
        private float totalTime;
        private float remainingTime;

        public void Show(SceneObject figure, in GhostLook look, float fadeoutTime)
        {
            this.look = look;
            totalTime = remainingTime = fadeoutTime;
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
                parts[i].Values.Set("_Color", look.Color);
                parts[i].Values.Set("_FresnelStrength", look.FresnelStrength);
            }

            Shade();
        }

        /// <returns>False when nothing of it is left.</returns>
        public bool Fade(float seconds)
        {
            remainingTime -= seconds;
            if (remainingTime > 0)
                Shade();
            else
                Hide();
            return remainingTime > 0;
        }

        public void Hide()
        {
            if (root != null)
                root.Active = false;
        }

        private void Shade()
        {
            var rest = remainingTime / totalTime;
            foreach (var part in parts)
            {
                part.Values.Set("_Alpha", look.Alpha * rest);
                part.Values.Set("_FresnelColorStrength", look.FresnelColorStrength * rest);
                part.Values.Set("_MainTexStrength", look.MainTexStrength * rest);
            }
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
