using System.Numerics;

namespace War.Battle;

// Scripts hand the report over, step by step. What is appended belongs to the step that was begun last.
public sealed partial class BattlePlayer
{
    public void SetupPrelude(string? path) => Begin<EpisodeLudus>(prelude).res = path;

    public void SetupPreludeCutscene(string? resrouce) => Begin<EpisodeCutscene>(prelude).res = resrouce;

    public void SetupContainer(Action? action) => Begin<EpisodeContainer>(prelude).action = action;

    public void SetupPostlude(string? path) => Begin<EpisodeLudus>(postlude).res = path;

    public void SetupPostludeCutscene(string? resrouce) => Begin<EpisodeCutscene>(postlude).res = resrouce;

    public void SetupCutscene(string? resrouce) => Begin<EpisodeCutscene>(episodes).res = resrouce;

    /// <summary>The battle waits for a tap.</summary>
    public EpisodeSuspend SetupSuspend(uint casterID, string? resource)
    {
        var episode = Begin<EpisodeSuspend>(episodes);
        (episode.caster, episode.res) = (casterID, resource);
        return episode;
    }

    /// <param name="function">Tells in each frame whether the battle still waits.</param>
    public EpisodeSuspendNew SetupSuspendNew(uint casterID, string? resource, Func<bool> function)
    {
        var episode = Begin<EpisodeSuspendNew>(episodes);
        (episode.caster, episode.res) = (casterID, resource);
        episode.RegisterSuspendEndHandler(function);
        return episode;
    }

    public void RoundStart(int round, int reportIndex)
    {
        var episode = Begin<EpisodeRoundStart>(episodes);
        (episode.round, episode.reportIndex) = (round, reportIndex);
    }

    public void RoundEnd(int reportIndex) => Begin<EpisodeRoundEnd>(episodes).reportIndex = reportIndex;

    /// <param name="targets">Those whom the first hit meets; <see cref="AppendSegmentTarget"/> tells those of the next.</param>
    public void BeginSkill(uint casterID, List<uint>? targets, string? resource, int reportIndex)
    {
        BeginSkill(casterID, resource, reportIndex);
        AppendSegmentTarget(targets);
    }

    public void BeginSkill(uint casterID, string? resource, int reportIndex)
    {
        var episode = Begin<EpisodeAction>(episodes);
        (episode.res, episode.caster, episode.reportIndex) = (resource, casterID, reportIndex);
    }

    public void AppendSegmentTarget(List<uint>? targets) => (CurrentAction as EpisodeAction)?.targets.Add(targets ?? []);

    /// <summary>After it, nothing can be appended until the next step begins.</summary>
    public void EndSkill() => CurrentAction = null;

    public void WeaponPowerChange(uint casterID, uint masterId, int value, int segment) => WeaponPowerChangeBySegment(casterID, masterId, value, segment);

    /// <summary>A step of its own; the skill that was begun goes on.</summary>
    public void WeaponPowerChangeBySegment(uint casterID, uint masterId, int value, int segment)
    {
        var episode = factory.CreateEpisode<EpisodeWeaponHub>(this);
        (episode.caster, episode.value, episode.masterId) = (casterID, value, masterId);
        episodes.Add(episode);
    }

    /// <summary>For a step that scripts made themselves.</summary>
    public void AppendEpisode(Episode episode)
    {
        episode.player = this;
        episodes.Add(episode);
    }

    /// <summary>What happens to somebody at a hit: a timeline that he plays himself.</summary>
    public EpisodeAction AppendAction(uint target, string? res, int segment)
    {
        var episode = Append<EpisodeAction>(segment);
        (episode.res, episode.caster) = (res, target);
        return episode;
    }

    public void AppendCountDamage(uint target, uint from, int dmg, int segment)
    {
        var episode = Append<EpisodeCountDamage>(segment);
        (episode.caster, episode.from, episode.damage) = (target, from, dmg);
    }

    public void AppendHud(uint target, int deltaHp, int deltaMp, int deltaSP, int segment, uint from, int dmg)
    {
        var episode = Append<EpisodeHud>(segment);
        (episode.caster, episode.deltaHP, episode.deltaMP, episode.deltaSP, episode.from, episode.dmg) = (target, deltaHp, deltaMp, deltaSP, from, dmg);
    }

    public void AppendNegativeHud(uint target, double negativeHp, int segment)
    {
        var episode = Append<EpisodeNegativeHud>(segment);
        (episode.caster, episode.negativeHp) = (target, negativeHp);
    }

    public void AppendFloatText(uint target, string? style, string? text, float delay, float offsetX, float offsetY, int segment, string? colors)
    {
        var episode = Append<EpisodeFloatText>(segment);
        (episode.caster, episode.style, episode.text, episode.delay, episode.offset, episode.colors) = (target, style, text, delay, new Vector2(offsetX, offsetY), colors);
    }

    /// <param name="segment">Below 0, he speaks when the skill begins.</param>
    public void AppendTalkingBubble(uint target, string? text, int segment, int soundID)
    {
        var step = CurrentAction ?? throw NothingBegun();
        var episode = factory.CreateEpisode<EpisodeTalkingBubble>(this);
        (episode.caster, episode.text, episode.soundID) = (target, text, soundID);
        if (segment < 0)
            step.AppendViceEpisode(episode);
        else
            step.AppendSubEpisode(episode, segment);
    }

    /// <summary>One number for all hits of a skill. <see cref="AppendMultiSegmentFloatTextInfo"/> tells what it says at each.</summary>
    public EpisodeMultiSegmentFloatText AppendMultiSegmentFloatText()
    {
        var step = CurrentAction ?? throw NothingBegun();
        var episode = factory.CreateEpisode<EpisodeMultiSegmentFloatText>(this);
        step.AppendMultiSegmentEpisode(episode);
        return episode;
    }

    public void AppendMultiSegmentFloatTextInfo(uint target, string? style, string? text, float delay, float offsetX, float offsetY, EpisodeMultiSegmentFloatText multiFloatText, int segment, string? multiStyle) =>
        multiFloatText.AppendSegment(
            new EpisodeMultiSegmentFloatText.SegmentInfo { caster = target, style = style, multiStyle = multiStyle, text = text, delay = delay, offset = new Vector2(offsetX, offsetY) },
            segment);

    // All that follow do nothing between two steps.

    public void AppendWinningStreak(uint casterID, uint targetId, string? assetPath, float delay, float offsetX, float offsetY, int segment)
    {
        if (CurrentAction == null)
            return;

        var episode = Append<EpisodeWinningStreak>(segment);
        (episode.caster, episode.targetId, episode.assetPath, episode.delayTime, episode.offsetX, episode.offsetY) = (casterID, targetId, assetPath, delay, offsetX, offsetY);
    }

    public EpisodeDim? AppendDimEffect(uint casterID, uint[]? targetIdList, EpisodeDim.Operation operation, int segment)
    {
        if (CurrentAction == null)
            return null;

        var episode = factory.CreateEpisode<EpisodeDim>(this);
        (episode.caster, episode.targetIdList, episode.operation, episode.dimRenderer) = (casterID, targetIdList ?? [], operation, dimPlaneRenderer);
        CurrentAction.AppendDimEpisode(episode, segment);
        return episode;
    }

    public EpisodeRevive? AppendReviveEpisode(uint casterID, uint[]? targetIdList, int segment)
    {
        if (CurrentAction == null)
            return null;

        var episode = factory.CreateEpisode<EpisodeRevive>(this);
        (episode.caster, episode.targetIdList) = (casterID, targetIdList ?? []);
        CurrentAction.AppendReviveEpisode(episode, segment);
        return episode;
    }

    public void AppendAddBuff(uint casterID, int buffID, string? icon, int segment) => AppendBuff(casterID, buffID, icon, EpisodeBuffHud.BuffOperation.Add, segment);

    public void AppendRemoveBuff(uint casterID, int buffID, int segment) => AppendBuff(casterID, buffID, null, EpisodeBuffHud.BuffOperation.Remove, segment);

    public void AppendModifyMaxHp(uint casterID, double maxhp, int segment)
    {
        if (CurrentAction == null)
            return;

        var episode = Append<EpisodeMaxHp>(segment);
        (episode.caster, episode.maxhp) = (casterID, maxhp);
    }

    public void AppendModifyHp(uint casterID, double hp, int segment)
    {
        if (CurrentAction == null)
            return;

        var episode = Append<EpisodeHp>(segment);
        (episode.caster, episode.hp) = (casterID, hp);
    }

    public void AppendAddDelayBuff(uint casterID, string? res, int segment, float delayTime) => AppendEffect(casterID, res, segment, delayTime, once: false);

    public void AppendBuffFx(uint casterID, string? res, int segment) => AppendEffect(casterID, res, segment, 0, once: false);

    /// <summary>An effect that an actor gets only once at a hit, however often it is told.</summary>
    public void AppendUniqueBuffFx(uint casterID, string? res, int segment)
    {
        if (CurrentAction?.GetSubEpisodeInList(casterID, res, segment) is not EpisodeBuffFx)
            AppendEffect(casterID, res, segment, 0, once: true);
    }

    public void AppendAddSustainedBuffFx(uint casterID, int buffId, int buffLevel, string? res, int segment) =>
        AppendSustained(casterID, buffId, buffLevel, res, EpisodeBuffFxSustained.BuffOperation.Add, segment);

    public void AppendRemoveSustainedBuffFx(uint casterId, int buffId, int buffLevel, int segment) =>
        AppendSustained(casterId, buffId, buffLevel, null, EpisodeBuffFxSustained.BuffOperation.Remove, segment);

    public void AppendRolePropChange(uint casterID, int segment, double propId, double prop1, double prop2, double prop3)
    {
        if (CurrentAction == null)
            return;

        var episode = Append<EpisodeRoleProp>(segment);
        (episode.casterID, episode.propId, episode.prop1, episode.prop2, episode.prop3) = (casterID, propId, prop1, prop2, prop3);
    }

    private static InvalidOperationException NothingBegun() => new("Nothing can be appended before a round or skill begins.");

    private T Begin<T>(List<Episode> steps) where T : Episode, new()
    {
        var episode = factory.CreateEpisode<T>(this);
        steps.Add(episode);
        CurrentAction = episode;
        return episode;
    }

    private T Append<T>(int segment) where T : Episode, new()
    {
        var step = CurrentAction ?? throw NothingBegun();
        var episode = factory.CreateEpisode<T>(this);
        step.AppendSubEpisode(episode, segment);
        return episode;
    }

    private void AppendBuff(uint id, int buff, string? icon, EpisodeBuffHud.BuffOperation operation, int segment)
    {
        if (CurrentAction == null)
            return;

        var episode = Append<EpisodeBuffHud>(segment);
        (episode.caster, episode.buffId, episode.icon, episode.operation) = (id, buff, icon, operation);
    }

    private void AppendEffect(uint id, string? res, int segment, float delay, bool once)
    {
        if (CurrentAction == null)
            return;

        var episode = Append<EpisodeBuffFx>(segment);
        (episode.id, episode.res, episode.delayTime, episode.showOnce, episode.dimRenderer) = (id, res, delay, once, dimPlaneRenderer);
    }

    private void AppendSustained(uint id, int buff, int level, string? res, EpisodeBuffFxSustained.BuffOperation operation, int segment)
    {
        if (CurrentAction == null)
            return;

        var episode = Append<EpisodeBuffFxSustained>(segment);
        (episode.id, episode.buffId, episode.buffLevel, episode.res, episode.operation) = (id, buff, level, res, operation);
    }
}
