using System.Text;
using Engine;

namespace RopeBoard;

public static class StringColor
{
    /// <summary>The text in a colour, as labels with markup show it.</summary>
    public static string Color(this string text, Color color) => $"<color=#{Hex(color.R)}{Hex(color.G)}{Hex(color.B)}{Hex(color.A)}>{text}</color>";

    /// <param name="packed">With red in the lowest byte.</param>
    public static string Color(this string text, uint packed) => text.Color(Engine.Color.FromBytes(packed));

    public static string InsertBefore(this string a, string b) => b + a;

    private static string Hex(float part) => ((int)MathF.Round(Math.Clamp(part, 0, 1) * 255)).ToString("x2");
}

public static class StripVietnameseAccentExtensions
{
    private const string Plain = "aAeEoOuUiIdDyY";

    private static readonly string[] accented =
    [
        "áàạảãâấầậẩẫăắằặẳẵ", "ÁÀẠẢÃÂẤẦẬẨẪĂẮẰẶẲẴ", "éèẹẻẽêếềệểễ", "ÉÈẸẺẼÊẾỀỆỂỄ", "óòọỏõôốồộổỗơớờợởỡ", "ÓÒỌỎÕÔỐỒỘỔỖƠỚỜỢỞỠ",
        "úùụủũưứừựửữ", "ÚÙỤỦŨƯỨỪỰỬỮ", "íìịỉĩ", "ÍÌỊỈĨ", "đ", "Đ", "ýỳỵỷỹ", "ÝỲỴỶỸ",
    ];

    public static string StripVietnameseAccent(this string text)
    {
        var plain = new StringBuilder(text);
        for (var i = 0; i < plain.Length; i++)
        {
            var group = Array.FindIndex(accented, letters => letters.Contains(plain[i]));
            if (group >= 0)
                plain[i] = Plain[group];
        }

        return plain.ToString();
    }
}
