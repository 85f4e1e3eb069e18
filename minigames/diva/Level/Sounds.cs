namespace Diva;

internal static class Sounds
{
    private const float Duration = 2;

    public static void Play(string name, float pitch = 1)
    {
        var sounds = BraskGame.GetMgr<DivaSfxMgr>();
        if (sounds != null)
            sounds.PlaySfxForAWhile(name, Duration, pitch);
    }
}
