using System.Text.Json.Serialization;

namespace Pack.Sounds;

/// <summary>How a note sounds.</summary>
internal class Tone
{
    public string Play = "sine";
    public float[][] Partials = [];

    public float Length;
    public Curve Volume = 1;
    public Curve Bend = 0;
    public float[] Vibrato = [0, 0];
    public float[] Tremolo = [0, 0];

    public Curve? Low;
    public Curve? High;
    public Curve? Band;
    public float Sharp = 0.7f;
    public string Vowels = "";
    public float Mouth = 1;

    [JsonIgnore]
    public Partial[] Rings => Play == "string"
        ? Struck.String
        : Partials.Select(p => new Partial(p[0], p[1], p[2])).ToArray();
}
