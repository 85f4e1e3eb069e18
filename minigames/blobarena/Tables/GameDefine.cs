using Engine;

namespace BlobArena;

public enum EGameState { Ready, Battle, Over }

public enum EAIType { Simple = 1, Normal, Hard }

public enum ERateType { Size, Speed }

public static class GameDefine
{
    public const string TEMPLATE_GAME = "casualgame/blobarena/template/game.template";
    public const string TEMPLATE_KEY_MAP = "casualgame/blobarena/art/template/{0}.template";
    public const string TEMPLATE_KEY_DROP = "casualgame/blobarena/art/template/drop.template";
    public const string TEMPLATE_KEY_CELL = "casualgame/blobarena/art/template/cell.template";
    public const string TEMPLATE_KEY_PLAYER = "casualgame/blobarena/art/template/player.template";
    public const string TEMPLATE_KEY_ENEMY = "casualgame/blobarena/art/template/enemy.template";
    public const string TEMPLATE_KEY_FXATTRACT = "casualgame/blobarena/art/template/fxattract.template";

    public static readonly Color PLAYER_COLOR = ColorOf("#009bff");

    public static readonly Color[] ENEMY_COLOR_ARR = Array.ConvertAll(
        ["#a800ff", "#fe2a00", "#ffe600", "#29d66b", "#0eebff", "#ff20c6", "#ff0072", "#ff8a02", "#44ff25", "#680d87", "#001eff", "#878787", "#d8ff24", "#ff76f7"],
        ColorOf);

    /// <summary>Those of them that could be taken for the player's.</summary>
    public static readonly Color[] ColorsLikePlayer = [ColorOf("#0eebff"), ColorOf("#001eff")];

    /// <summary>Those on which laughing eyes, which are lines, would hardly be seen.</summary>
    public static readonly Color[] DarkColors = [ColorOf("#680d87"), ColorOf("#001eff")];

    private static Color ColorOf(string text) => Color.TryParse(text, out var color) ? color : Color.White;
}
