namespace Pack.Sounds;

/// <summary>Soft edges, so that nothing clicks.</summary>
internal static class Edge
{
    public static void Soften(float[] sound)
    {
        FadeIn(sound, 0.001f);
        FadeOut(sound, 0.006f);
    }

    public static void FadeOut(float[] sound, float seconds)
    {
        var length = Math.Min(Audio.Samples(seconds), sound.Length);
        for (var i = 0; i < length; i++)
            sound[^(i + 1)] *= Rise(i, length);
    }

    private static void FadeIn(float[] sound, float seconds)
    {
        var length = Math.Min(Audio.Samples(seconds), sound.Length);
        for (var i = 0; i < length; i++)
            sound[i] *= Rise(i, length);
    }

    private static float Rise(int i, int length) => 0.5f - (0.5f * MathF.Cos(MathF.PI * i / length));
}
