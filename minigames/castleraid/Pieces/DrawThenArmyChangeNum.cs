using System.Globalization;
using System.Numerics;
using Engine;

namespace CastleRaid;

/// <summary>A gate that multiplies the soldiers who pass it, or takes as many as it says.</summary>
public sealed class DrawThenArmyChangeNum : Component
{
    private const float FlashTime = 0.1f;

    public SpriteRenderer bgSprite = null!;
    public EdgeCollider2D bgEdgeCollider2D = null!;

    /// <summary>Shown for a moment when somebody passes.</summary>
    public Sprite colliderSprite = null!;
    public TextMesh textMesh = null!;
    public Vector2 pos;
    public Vector2 size = new(2.2f, 1.3f);
    public string bgSpritePath = "";
    public int num;

    private Sprite? sprite; // the usual one
    private Vector3 usualScale;

    public DTAEntityType entityType { get; private set; }

    public void Refresh()
    {
        DrawThenArmyHelp.SetSpriteSizeAndCollider(bgSprite.Transform, size);
        Transform.LocalPosition = new Vector3(pos, 0);
        SetText();
    }

    public void SetText()
    {
        entityType = DrawThenArmyHelp.GetDTAEntityType(Object);
        textMesh.Content = entityType switch
        {
            DTAEntityType.ChangeNumMUL => "×" + num.ToString(CultureInfo.InvariantCulture),
            DTAEntityType.ChangeNumSUB => "-" + num.ToString(CultureInfo.InvariantCulture),
            _ => "",
        };
    }

    public void SetBgSprite(Action? callback = null) => DrawThenArmyHelp.SetSprite(bgSprite, bgSpritePath, callback ?? Refresh);

    /// <summary>A soldier has passed.</summary>
    public void DoTrigger()
    {
        if (entityType == DTAEntityType.ChangeNumSUB)
        {
            num--;
            if (num <= 0)
            {
                Object.Active = false;
                return;
            }

            SetText();
        }

        bgSprite.Sprite = colliderSprite;
        Tweens.Kill(this);
        Tweens.CallLater(FlashTime, RevertSprite).For(this);
        Transform.LocalScale = usualScale;
        Transform.ScaleTo(usualScale * 1.08f, FlashTime / 2).Loops(2, Loop.BackAndForth).Id(this);
    }

    public void RevertSprite() => bgSprite.Sprite = sprite;

    protected override void OnStart()
    {
        textMesh.SortingLayer = bgSprite.SortingLayer;
        (sprite, usualScale) = (bgSprite.Sprite, Transform.LocalScale);
        Refresh();
    }
}
