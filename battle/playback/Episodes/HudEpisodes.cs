namespace War.Battle;

// Changes that take no time: of bars and buffs, and what scripts are told.

/// <summary>Life, power or shield of a fighter changes.</summary>
public sealed class EpisodeHud : Episode
{
    public uint from;
    public uint caster;
    public int deltaHP;
    public int deltaMP;
    public int deltaSP;
    public int dmg;

    public override void Play(bool main)
    {
        var hud = player.FindHud(caster);
        if (hud == null)
            return;

        if (deltaHP != 0)
            hud.AnimateHp(deltaHP, from, caster, dmg);
        if (deltaMP != 0)
            hud.AnimateMp(deltaMP);
        if (deltaSP != 0)
            hud.AnimateSp(deltaSP);
    }
}

public sealed class EpisodeNegativeHud : Episode
{
    public uint from;
    public uint caster;
    public double negativeHp;

    public override void Play(bool main)
    {
        var hud = player.FindHud(caster);
        if (hud != null && (hud.negativeHp != 0 || negativeHp != 0))
            hud.AnimateNegativeHp(negativeHp);
    }
}

/// <summary>Sets a fighter's life.</summary>
public sealed class EpisodeHp : Episode
{
    public uint caster;
    public double hp;

    public override void Play(bool main)
    {
        var hud = player.FindHud(caster);
        if (hud != null)
            hud.ModifyHp(caster, hp);
    }
}

public sealed class EpisodeMaxHp : Episode
{
    public uint caster;
    public double maxhp;

    public override void Play(bool main)
    {
        var hud = player.FindHud(caster);
        if (hud != null)
            hud.ModifyMaxHp(caster, maxhp);
    }
}

/// <summary>A buff comes or goes.</summary>
public sealed class EpisodeBuffHud : Episode
{
    public uint caster;
    public int buffId;
    public string? icon;
    public BuffOperation operation;

    public enum BuffOperation
    {
        Default = 0,
        Add = 1,
        Remove = 2,
    }

    public override void Play(bool main)
    {
        if (operation == BuffOperation.Add)
            AddBuff();
        else if (operation == BuffOperation.Remove)
            RemoveBuff();
    }

    public void AddBuff()
    {
        var hud = player.FindHud(caster);
        if (hud != null)
            hud.AddBuff(player.GetRole(caster, true)!, buffId, icon);
        player.TellScripts($"addBuff#{caster}#{buffId}");
    }

    public void RemoveBuff()
    {
        var hud = player.FindHud(caster);
        if (hud != null)
            hud.RemoveBuff(caster, buffId);
        player.TellScripts($"removeBuff#{caster}#{buffId}");
    }
}

/// <summary>Tells scripts of damage.</summary>
public sealed class EpisodeCountDamage : Episode
{
    public uint caster;
    public uint from;
    public int damage;

    public override void Play(bool main) => BattleEvent.Raise(BattleEvent.OnBattleHpChange, tell => tell(damage, from, caster));
}

/// <summary>Tells scripts of a change that only they know about.</summary>
public sealed class EpisodeRoleProp : Episode
{
    public uint casterID;
    public double propId;
    public double prop1;
    public double prop2;
    public double prop3;

    public override void Play(bool main)
    {
        if (player.GetRole(casterID, true) != null)
            player.RolePropChanged(casterID, propId, prop1, prop2, prop3);
        else
            Engine.Log.Error($"RoleProp actor can't find, caster = {casterID}");
    }
}

/// <summary>The fallen return.</summary>
public sealed class EpisodeRevive : Episode
{
    public uint caster;
    public uint[] targetIdList { get; set => field = value ?? []; } = [];

    public override void Play(bool main)
    {
        foreach (var id in targetIdList)
            player.GetRole(id, true)?.NotifyRevive();
    }
}

/// <summary>A weapon gains or loses power.</summary>
public sealed class EpisodeWeaponHub : Episode
{
    public uint caster;
    public int value;
    public uint masterId;

    public override void Play(bool main)
    {
        if (player.GetWeapon(caster, true) != null)
            player.FireWeaponPowerChanged(value, caster);
        else
            Engine.Log.Error($"Weapon actor can't find, caster = {caster}");
    }
}
