namespace Engine;

/// <summary>What an <see cref="Animator"/> does in one layer: a state and, while one fades into another, both.</summary>
internal sealed class LayerPlay(Animator animator, AnimatorLayer layer, Pose pose)
{
    private static readonly StatePlay nothing = new("", new AnimatorState(), 0, null);

    private readonly bool[] isMoved = pose.FindMoved(layer.States.Values.Select(state => state.Clip));
    private readonly PoseValues above = pose.MakeValues();
    private readonly PoseValues before = pose.MakeValues(); // what a fade comes from
    private readonly PoseValues mixed = pose.MakeValues();
    private StatePlay current = nothing;
    private StatePlay next = nothing;
    private float fade;
    private float faded;
    private bool isInterrupted; // "before" is the pose in which the last fade was left

    public float Weight { get; set; } = layer.Weight;

    public StateInfo Current => current.Info;

    public StateInfo? Next => next.Name == "" ? null : next.Info;

    public void Begin()
    {
        var start = layer.Start != "" ? layer.Start : layer.States.Keys.FirstOrDefault("");
        if (start != "")
            Play(start, 0);
    }

    /// <param name="time">The part of the clip at which to begin. Without one, a state that is on goes on.</param>
    /// <returns>Whether there is such a state.</returns>
    public bool Play(string name, float? time)
    {
        if (!layer.States.TryGetValue(name, out var state))
            return false;

        if (time != null || next.Name != "" || current.Name != name)
            Switch(name, state, time);
        return true;
    }

    /// <summary>As <see cref="Play"/>, but mixes both states for some seconds.</summary>
    public bool Fade(string name, float seconds, float? time)
    {
        if (!layer.States.TryGetValue(name, out var state))
            return false;

        if (seconds <= 0 || current.Name == "")
        {
            Switch(name, state, time);
            return true;
        }

        var left = next;
        if (next.Name != "" && faded > 0)
        {
            before.Take(mixed);
            isInterrupted = true;
        }

        next = new StatePlay(name, state, time, animator);
        (fade, faded) = (seconds, 0);
        left.Leave(animator);
        next.Enter(animator);
        return true;
    }

    public void Advance(float step, List<AnimationEvent> passed)
    {
        current.Advance(step, animator, passed);
        if (next.Name != "")
        {
            next.Advance(step, animator, passed);
            faded += Math.Abs(step);
            if (faded >= fade)
                EndFade();
            return;
        }

        var way = FindOpen(layer.FromAny) ?? FindOpen(current.State.Next);
        if (way == null)
            return;

        animator.UseUp(way);
        if (!Fade(way.To, way.Fade, null))
            Log.Warning($"{animator}: the layer \"{layer.Name}\" has no state \"{way.To}\"");
    }

    /// <summary>Puts what this layer moves over what the layers before it have done.</summary>
    public void Apply(PoseValues values)
    {
        if (isInterrupted)
        {
            before.TakeExcept(isMoved, values);
        }
        else
        {
            before.Take(values);
            current.Sample(pose, before);
        }

        if (next.Name == "")
        {
            mixed.Take(before);
        }
        else
        {
            above.Take(values);
            next.Sample(pose, above);
            pose.Mix(before, above, faded / fade, mixed);
        }

        if (Weight >= 1)
            values.Take(mixed);
        else if (Weight > 0)
            pose.Mix(values, mixed, Weight, values);
    }

    private void Switch(string name, AnimatorState state, float? time)
    {
        var (left, leftNext) = (current, next);
        (current, next) = (new StatePlay(name, state, time, animator), nothing);
        isInterrupted = false;
        left.Leave(animator);
        leftNext.Leave(animator);
        current.Enter(animator);
    }

    private void EndFade()
    {
        var left = current;
        (current, next) = (next, nothing);
        isInterrupted = false;
        left.Leave(animator);
    }

    private AnimatorWay? FindOpen(List<AnimatorWay> ways)
    {
        foreach (var way in ways)
            if ((way.After < 0 || current.HasPlayed(way.After, animator)) && (ways != layer.FromAny || way.To != current.Name) && animator.Allows(way))
                return way;
        return null;
    }

    private sealed class StatePlay
    {
        private readonly ClipPlay play = new();

        /// <param name="part">Of its clip, where it begins: unless told, its start or, backwards, its end.</param>
        public StatePlay(string name, AnimatorState state, float? part, Animator? animator)
        {
            (Name, State) = (name, state);
            var isBackward = animator != null && SpeedIn(animator) < 0;
            Length = state.Clip != null && state.Clip.Length > 0 ? state.Clip.Length : 1;
            play.Start(state.Clip, (part ?? (isBackward ? 1 : 0)) * Length, isBackward);
        }

        public string Name { get; }

        public AnimatorState State { get; }

        public StateInfo Info => new(Name, Played, Length, play.Clip != null && play.Clip.Loop);

        private float Length { get; }

        private float Played => (float)play.Time / Length;

        public bool HasPlayed(float part, Animator animator) => (SpeedIn(animator) < 0 ? 1 - Played : Played) >= part;

        public void Advance(float step, Animator animator, List<AnimationEvent> passed) =>
            play.Advance(step * SpeedIn(animator), passed);

        public void Sample(Pose pose, PoseValues values)
        {
            if (play.Clip != null)
                pose.Sample(play.Clip, play.Time, values);
        }

        public void Enter(Animator animator)
        {
            foreach (var hook in State.Hooks)
                hook.OnEnter(animator, Name);
        }

        public void Leave(Animator animator)
        {
            foreach (var hook in State.Hooks)
                hook.OnLeave(animator, Name);
        }

        private float SpeedIn(Animator animator) =>
            State.SpeedParameter == "" ? State.Speed : State.Speed * animator.GetFloat(State.SpeedParameter);
    }
}
