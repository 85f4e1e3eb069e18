using Engine;

namespace HoleGame;

/// <summary>Below the ground: counts what falls in.</summary>
public sealed class GetScore : HolePart
{
    /// <summary>Where a <see cref="weaponlevel.Grenade"/> is a bomb, as a <see cref="weaponlevel.Bomb"/> is.</summary>
    public Bang? Bang;

    private readonly int[] counts = new int[Weapons.Count];

    /// <summary>Points towards the next size.</summary>
    public float fExp { get; private set; }

    /// <summary>All points.</summary>
    public float fprogress { get; private set; }

    /// <summary>All things.</summary>
    public int weaponNum { get; private set; }

    public int CountOf(int kind) => counts[kind];

    /// <summary>Tells the buttons how much there is to throw.</summary>
    public void GetBtn()
    {
        Input.MultiTouch = true; // several buttons can be held
        var points = 0;
        foreach (var button in Manager.canvasmanager.Buttons)
        {
            button.TakeCount();
            points += button.Worth;
        }

        Manager.monster.Weigh(points);
    }

    protected override void OnCreate() => Manager.getScore = this;

    protected override void OnUpdate()
    {
        var hole = Manager.playerMove;
        if (hole.fPlayerLevel == 0)
        {
            hole.fPlayerLevel = 1;
        }
        else if (fExp >= hole.fPlayerLevel * 10)
        {
            fExp -= hole.fPlayerLevel * 10;
            hole.PlayerLevelUp();
        }
    }

    protected override void OnTriggerBegin3D(Collider3D other)
    {
        var kind = Weapons.KindOf(other.Object.Tag);
        if (kind < 0)
            return;

        var points = Weapons.PointsOf(kind);
        counts[kind]++;
        weaponNum++;
        fExp += points;
        fprogress += points;
        Manager.lightPlus.PlusEffect(points);
        SoundManager.Ins.PlaySoundByType((int)SoundType.colcommon);
        if (Bang != null && (weaponlevel)kind is weaponlevel.Grenade or weaponlevel.Bomb)
            Bang.GoOff();
    }

    protected override void OnTriggerEnd3D(Collider3D other)
    {
        if (Weapons.KindOf(other.Object.Tag) >= 0)
            other.Object.Active = false;
    }
}
