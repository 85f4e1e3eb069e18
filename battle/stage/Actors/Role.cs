using Engine;
using War.Base;

namespace War.Battle;

/// <summary>What a <see cref="Role"/> can play.</summary>
public interface ISkill
{
    Timeline? skill { get; }
}

/// <summary>How a skill's timeline runs on an actor: as his own, or because he was hit.</summary>
public enum SkillType
{
    Unknown = 0,
    OnHit = 1,
}

/// <summary>Somebody who takes part in a battle: a fighter, somebody who is called later, or a weapon.</summary>
public sealed class Role : LoadingTask
{
    public uint id;

    /// <summary>The template of his model; weapons have none.</summary>
    public string? res;
    public int position;
    public SceneObject? roleGO;
    public StagePlayer? player;
    public BattleActorNode? node;
    public int roleState;

    /// <summary>Plays his skills; it stands on his place.</summary>
    public Director? director;
    public SoundSource? audio;
    public LoadingState loadingState;

    public Role(StagePlayer player)
    {
        this.player = player;
        player.EnableInterruptSkillBySelf = false;
    }

    [Flags]
    public enum State
    {
        Unknown = 0,
        Dead = 1,
        OnHit = 2,
    }

    /// <summary>The template of who stands in for an actor without a model, for scripts to load.</summary>
    public static string roleRes
    {
        get => Statics<StandIn>.Now.Path;
        set => Statics<StandIn>.Now.Path = value;
    }

    /// <summary>That template, once scripts have it.</summary>
    public static SceneObject? roleProto
    {
        get => Statics<StandIn>.Now.Template;
        set => Statics<StandIn>.Now.Template = value;
    }

    /// <summary>Whether somebody stands in for him.</summary>
    public bool isDefaultRes { get; private set; }

    public BattleHudData hudData { get; } = new();

    public BattleBubbleData bubbleData { get; } = new();

    public void Init(uint id, string? res, int pos)
    {
        Init(id);
        (this.res, position, roleState, bubbleData.valid) = (res, pos, 0, false);
    }

    public void Init(uint id) => (this.id, loadingState) = (id, LoadingState.Unloaded);

    public void SetHud(uint id, int mp, int maxmp, int level, string? faction, bool isLargeHp, int hpLayer, double hp, double maxhp, bool isBoss)
    {
        (hudData.id, hudData.hp, hudData.mp, hudData.sp, hudData.level, hudData.faction) = (id, hp, mp, 0, level, faction);
        (hudData.isLargeHp, hudData.layerCount, hudData.bossHpData.isBoss) = (isLargeHp, hpLayer, isBoss);
        hudData.hp_max = Math.Max(maxhp, 1);
        hudData.mp_max = Math.Max(1, maxmp);
        hudData.sp_max = (float)hudData.hp_max;
    }

    public void SetBossData(double hpStart, double hpEnd) => hudData.bossHpData.AddData(new BossHpData(hpStart, hpEnd));

    public void SetBubbleData(string? heroName, int starLv, string? info1, string? info2, int campID, string? words)
    {
        (bubbleData.valid, bubbleData.heroName, bubbleData.starLv, bubbleData.campID) = (true, heroName, starLv, campID);
        (bubbleData.info1, bubbleData.info2, bubbleData.words) = (info1, info2, words);
    }

    public void Load()
    {
        if (loadingState != LoadingState.Unloaded)
            return;

        if (string.IsNullOrEmpty(res))
        {
            Stand(player!.hub != null && player.hub.weaponManager != null ? player.hub.weaponManager.GetBattleWeaponNode(id) : null);
            loadingState = LoadingState.Loaded;
            return;
        }

        loadingState = LoadingState.Loading;
        var wanted = res;
        SceneObjectPool.GetAsyncWithCache(CachedSceneObjectPool.Cached_Type_Character, res, null, model => Take(model as SceneObject, wanted), autoRelease: false);
    }

    /// <summary>Lets <see cref="roleProto"/> stand in for him, if there is one.</summary>
    public void LoadDefault()
    {
        if (roleProto == null || isDefaultRes)
            return;

        TakeOff();
        isDefaultRes = true;
        Attach((SceneObject?)TemplateObjectPool.Get(roleProto));
        loadingState = LoadingState.Loaded;
    }

    public void Unload()
    {
        if (loadingState == LoadingState.Loaded)
            Leave();
        loadingState = LoadingState.Unloaded;
    }

    public bool IsLoaded() => loadingState == LoadingState.Loaded;

    public void CollectLoadingTask(List<LoadingTask> taskList) => taskList.Add(this);

    public string? GetResourceName() => res;

    public void Clear()
    {
        Unload();
        bubbleData.valid = false;
        hudData.bossHpData.data.Clear();
    }

    /// <summary>Puts him back as he was before the battle.</summary>
    public void Reset()
    {
        if (node != null)
            node.Reset();
        roleState = 0;
    }

    public bool IsDead() => IsState((int)State.Dead);

    public bool IsState(int state) => (roleState & state) != 0;

    /// <summary>Only <see cref="State.Dead"/> alone is told to the stage.</summary>
    public void SetState(int state)
    {
        if (state == (int)State.Dead)
            NotifyDead();
        else
            roleState |= state;
    }

    public void RemoveState(int state) => roleState &= ~state;

    public void NotifyDead()
    {
        roleState |= (int)State.Dead;
        if (player != null && player.hub != null)
            player.hub.NotifyDead(this);
    }

    public void NotifyRevive()
    {
        roleState = 0;
        if (player != null && player.hub != null)
            player.hub.NotifyRevive(this);
    }

    /// <summary>Plays a skill's timeline. Being hit never interrupts dying.</summary>
    /// <param name="bind">Binds the tracks, before the first frame.</param>
    public void PlayDirector(ISkill episodeAction, SkillType skillType, Action<Director, Timeline> bind)
    {
        RemoveState((int)State.OnHit);
        if (director == null || !director.IsRunning || episodeAction.skill == null)
            return;
        if (GetPlayingAssetName().Contains("_die_") && episodeAction.skill.Name.Contains("_hit"))
            return;

        director.Stop(); // with the bindings that it had
        director.Timeline = episodeAction.skill;
        bind(director, episodeAction.skill);
        director.Play();
    }

    public bool IsPlayingSkill() => director != null && director.IsPlaying;

    public string GetPlayingAssetName() => director != null && director.Timeline != null ? director.Timeline.Name : "";

    public void StopDirector(object? episode) => StopAllDirector();

    public void StopAllDirector()
    {
        if (IsPlayingSkill())
            director!.Stop();
    }

    public void SetSkillType(object? episode, SkillType skillType) => roleState |= (int)State.OnHit;

    public void SetDirector(Director director, SceneObject? node) => this.director = director;

    public Transform? GetRoleTransform() => director != null ? director.Transform : null;

    /// <summary>For patches: comes at the end of each frame.</summary>
    public void LateUpdate()
    {
    }

    private void Take(SceneObject? model, string wanted)
    {
        if (loadingState != LoadingState.Loading || res != wanted)
        {
            if (model != null) // nobody waits for it any more
                SceneObjectPool.ReleaseWithCache(CachedSceneObjectPool.Cached_Type_Character, model);
            return;
        }

        loadingState = LoadingState.Loaded;
        Attach(model);
        if (model == null)
            LoadDefault();
    }

    private void Attach(SceneObject? model)
    {
        var place = player!.hub != null && player.hub.actorManager != null ? player.hub.actorManager.GetBattleActionNode(position) : null;
        if (model == null || place == null)
        {
            Log.Error(model == null ? $"Actor {id} has no model \"{res}\"." : $"Actor {id} has no place {position} on the stage.");
            GiveBack(model);
            return;
        }

        roleGO = model;
        place.AttachActor(model);
        place.AutoAssignRenderOrder();
        Stand(place);
        model.Active = true;
        if (place.Hud != null)
            place.Hud.SetData(hudData);
        player.RoleLoaded(this);
    }

    private void Stand(BattleActorNode? place)
    {
        node = place;
        if (node == null)
            return;

        node.role = this;
        (director, audio) = (node.Find<Director>(), node.Find<SoundSource>());
    }

    private void Leave()
    {
        if (director != null)
        {
            director.Stop();
            director.Timeline = null;
        }

        if (node != null && node.Hud != null)
            node.Hud.SetData(null);
        TakeOff();
        if (node != null)
            node.role = null;
        (director, audio, node, res, position) = (null, null, null, null, 0);
    }

    /// <summary>Gives his model back, as it was.</summary>
    private void TakeOff()
    {
        if (node != null)
        {
            if (node.card != null)
            {
                node.card.MarkResetting(CardResetting.CardColor);
                node.card.MarkResetting(CardResetting.SortingLayer);
            }

            node.Reset();
            node.ResetRenderOrder();
            node.DettachActor();
        }

        GiveBack(roleGO);
        roleGO = null;
    }

    private void GiveBack(SceneObject? model)
    {
        if (isDefaultRes)
            TemplateObjectPool.Release(model, destroy: false);
        else if (model != null)
            SceneObjectPool.ReleaseWithCache(CachedSceneObjectPool.Cached_Type_Character, model);
        isDefaultRes = false;
    }

    private sealed class StandIn
    {
        public string Path = "animations/characters/22_feituzhanshi/edit_22_feituzhanshi.template";
        public SceneObject? Template;
    }
}
