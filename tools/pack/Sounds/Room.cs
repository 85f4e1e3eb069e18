namespace Pack.Sounds;

/// <summary>A room: eight delay lines that feed one another and lose their brightness.</summary>
internal sealed class Room
{
    // lengths without common factors, so that the echoes never fall together.
    private static readonly int[] lengths = [557, 683, 797, 937, 1103, 1277, 1433, 1601];
    private static readonly int[] wallLengths = [556, 441, 341, 225];

    private readonly Blur[] walls = wallLengths.Select(l => new Blur(l)).ToArray();
    private readonly float[][] lines;
    private readonly float[] keep;
    private readonly float[] heard = new float[8];
    private readonly int[] places = new int[8];
    private float rumble;

    /// <param name="seconds">How long a clap is heard in it.</param>
    /// <param name="size">1 for a chest, 2 for a living room.</param>
    public Room(float seconds, float size)
    {
        lines = lengths.Select(l => new float[(int)(l * size)]).ToArray();
        keep = lines.Select(l => MathF.Pow(0.001f, l.Length / (seconds * Audio.Rate))).ToArray();
    }

    public void Add(Audio sound, float amount)
    {
        if (sound.Loops)
            Run(sound, 0);
        Run(sound, amount);
    }

    private void Run(Audio sound, float amount)
    {
        for (var i = 0; i < sound.Length; i++)
        {
            float input = 0;
            foreach (var channel in sound.Channels)
                input += channel[i] / sound.Channels.Length;
            input = WithoutRumble(input);
            foreach (var wall in walls)
                input = wall.Next(input);
            Step(input);
            for (var c = 0; c < sound.Channels.Length; c++)
                sound.Channels[c][i] += amount * Heard(c);
        }
    }

    private float WithoutRumble(float input)
    {
        rumble += 0.03f * (input - rumble);
        return input - rumble;
    }

    private void Step(float input)
    {
        float sum = 0;
        for (var l = 0; l < 8; l++)
        {
            heard[l] += 0.6f * ((keep[l] * lines[l][places[l]]) - heard[l]);
            sum += heard[l];
        }

        for (var l = 0; l < 8; l++)
        {
            lines[l][places[l]] = input + heard[l] - (sum / 4);
            places[l] = places[l] + 1 < lines[l].Length ? places[l] + 1 : 0;
        }
    }

    /// <summary>Each ear hears the lines with other signs, which makes the room wide.</summary>
    private float Heard(int ear) => ear == 0
        ? heard[0] - heard[1] + heard[2] - heard[3] + heard[4] - heard[5] + heard[6] - heard[7]
        : heard[0] + heard[1] - heard[2] - heard[3] + heard[4] + heard[5] - heard[6] - heard[7];

    /// <summary>Makes many small echoes of one, without a colour of its own (an all-pass filter).</summary>
    private sealed class Blur(int length)
    {
        private readonly float[] line = new float[length];
        private int place;

        public float Next(float input)
        {
            float old = line[place], into = input + (old / 2);
            line[place] = into;
            place = place + 1 < line.Length ? place + 1 : 0;
            return old - (into / 2);
        }
    }
}
