using Vesk.MiniGameBase;
using War.Script;

namespace MiniGames.Tests.Base;

public sealed class LoudnessTests
{
    [Theory]
    [InlineData("ropetangle", "RopeTangleMiniGame.RopeTangleEnter.effectVolume")] // which all games have from their base
    [InlineData("throwport", "ThrowPort.ThrowPortEnter.soundVolume")]
    [InlineData("crowdrope", "CrowdRope.CrowdRopeEnter.soundVolume")]
    [InlineData("holeboss", "HoleBoss.HoleBossEnter.feffectVolume")]
    [InlineData("fendrjujijuren", "FendrJuJiJuRen.FendrJuJiJuRen.FendrJuJiJuRenEnter.Instance.effectVolume")]
    [InlineData("vurevuvoro", "Bridges.SpanSfxMgr.effectVolume")]
    [InlineData("diva", "Diva.UIMgr.effectVolume")]
    public void Effects_are_as_loud_as_a_script_wants_them(string name, string volume)
    {
        using var game = new PlayedLevel(name, 1, isFilmed: false);
        game.Load();
        LuaEnvironment.LuaState!.Run($"Client.{volume} = 0.5");
        game.RunFrames();
        Assert.Equal(0.5f, MixerGroups.Effects!.Loudness);
    }
}
