using System.Globalization;
using Engine;
using Vesk.MiniGameBase;

namespace HoleGame;

/// <summary>
/// A button of the fight: as long as it is held, it throws things of one kind in bursts. Held early, it waits for the boss. The
/// finger may slide on to the next one.
/// </summary>
public sealed class WeaponAtk : HolePart, IPointerDown, IPointerUp, IPointerEnter
{
    private const float Pause = 10 / 60f; // from burst to burst

    public Text Count = null!;

    /// <summary>Shown when there is nothing left.</summary>
    public SceneObject Empty = null!;

    private int nlevel;
    private int nmult;
    private int nbullet;
    private bool bOndrag;
    private float wait;
    private WeaponAtk held = null!; // where the finger is that went down here

    /// <summary>How many of the kind are left.</summary>
    public int Left => nbullet;

    /// <summary>What those are worth together.</summary>
    internal int Worth => nbullet * Weapons.PointsOf(nlevel);

    /// <summary>The more there are, the more go at once.</summary>
    public static int AtkMultplying(int count) => count switch
    {
        >= 200 => 15,
        >= 100 => 10,
        >= 50 => 5,
        >= 25 => 3,
        >= 10 => 2,
        _ => 1,
    };

    public void OnPointerDown(PointerEvent pointer) => OnAtkBtnDown();

    public void OnPointerUp(PointerEvent pointer)
    {
        held.OnAtkBtnUp();
        held = this;
    }

    public void OnPointerEnter(PointerEvent pointer)
    {
        var pressed = pointer.Pressed != null ? pointer.Pressed.Find<WeaponAtk>() : null;
        if (pressed != null && nbullet > 0)
            pressed.SlideTo(this);
    }

    public void OnAtkBtnDown()
    {
        Manager.canvasmanager.HideTips();
        if (nbullet == 0)
            Refusal.Show(Object);
        bOndrag = nbullet > 0;
        if (Manager.monster.batk)
            Manager.monster.bossmove = true;
    }

    public void OnAtkBtnUp() => (bOndrag, wait) = (false, 0);

    /// <summary>Everything at once.</summary>
    public void AllOut()
    {
        if (nbullet > 0)
            Throw(nbullet);
    }

    internal void Init(int kind, Sprite icon)
    {
        nlevel = kind;
        Object.GetChild("Icon").Get<Image>().Sprite = icon;
    }

    /// <summary>The fight begins with what the hole has swallowed.</summary>
    internal void TakeCount()
    {
        nbullet = Manager.getScore.CountOf(nlevel);
        nmult = AtkMultplying(nbullet);
        if (nbullet > 0)
        {
            Manager.noBullet = false;
        }
        else
        {
            Log.Info(Weapons.WordsForNone(nlevel));
            Manager.monster.nweaponcount--;
        }

        ShowCount();
    }

    protected override void OnCreate() => held = this;

    protected override void OnUpdate()
    {
        if (!bOndrag || !Manager.monster.batk || (wait -= Time.Step) > 0)
            return;

        wait += Pause;
        Manager.monster.bossmove = true;
        Throw(Math.Min(nmult, nbullet));
    }

    private void SlideTo(WeaponAtk next)
    {
        if (held == next)
            return;

        held.OnAtkBtnUp();
        held = next;
        next.OnAtkBtnDown();
    }

    private void Throw(int count)
    {
        nbullet -= count;
        Manager.monster.MonsterLifeBar(Weapons.PointsOf(nlevel), count);
        Manager.throweapon.ThrowBullet(nlevel, count);
        ShowCount();
        if (nbullet > 0)
            return;

        OnAtkBtnUp();
        Manager.monster.nweaponcount--;
    }

    private void ShowCount()
    {
        Count.Content = nbullet > 0 ? nbullet.ToString(CultureInfo.InvariantCulture) : " ";
        Count.Object.Parent!.Active = nbullet > 0;
        Empty.Active = nbullet == 0;
    }
}
