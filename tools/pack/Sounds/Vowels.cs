namespace Pack.Sounds;

/// <summary>Gives a buzz or a noise the sound of a mouth.</summary>
internal static class Vowels
{
    // The three resonances of a person's mouth, in hertz. A smaller mouth has higher ones.
    private static readonly Dictionary<char, float[]> resonances = new()
    {
        ['a'] = [850, 1300, 2800],
        ['e'] = [600, 2100, 2900],
        ['i'] = [340, 2600, 3300],
        ['o'] = [560, 950, 2700],
        ['u'] = [380, 850, 2600],
    };

    private static readonly float[] strength = [1, 0.6f, 0.3f];

    /// <summary>Passes evenly from vowel to vowel.</summary>
    public static void Speak(string vowels, float mouth, float[] sound, bool loops)
    {
        var throat = (float[])sound.Clone();
        Array.Clear(sound);
        for (var r = 0; r < strength.Length; r++)
        {
            var heard = (float[])throat.Clone();
            var hertz = new Curve(vowels.Select(v => resonances[v][r] / mouth).ToArray()).Draw(sound.Length);
            new Filter(Pass.Band, hertz, sharp: 7).Run(heard, loops);
            for (var i = 0; i < sound.Length; i++)
                sound[i] += strength[r] * heard[i];
        }
    }
}
