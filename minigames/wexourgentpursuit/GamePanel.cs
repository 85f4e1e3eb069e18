using Engine;

namespace WexoUrgentPursuit;

public sealed class GamePanel : ThiefBoard.GamePanel
{
    public Text txtPaTitle = null!;

    /// <summary>The police: normal, picked, held by a light.</summary>
    public Sprite[] sprites = [];

    public override Sprite[] PoliceSprites => sprites;

    protected override void OnStart()
    {
        base.OnStart();
        txtPaTitle.Content = txtTitle.Content;
    }
}
