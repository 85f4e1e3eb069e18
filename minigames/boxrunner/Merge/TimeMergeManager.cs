using System.Globalization;
using Engine;

namespace BoxRunner;

public static class Utils
{
    /// <summary>The seconds since 1970, by the clock on the wall.</summary>
    public static ulong GetDateTime(DateTime time) => (ulong)Math.Max(0, (time - DateTime.UnixEpoch.AddHours(8)).TotalSeconds);

    public static ulong Now => GetDateTime(DateTime.Now);
}

public sealed class TimeMergeData
{
    public ulong curCreateCount = 20;

    /// <summary>When the time for the next charge began; 0 if there are enough.</summary>
    public ulong startMergeRecoveryTime;
}

/// <summary>New pieces for the merge board cost a charge. Charges come back with time, also while nobody plays.</summary>
public sealed class TimeMergeManager : Component
{
    private const string SaveKey = "TimeMergeManager";

    public ulong maxCreateCount = 20;
    public ulong resetTimeVal = 20;
    public Text lCreateCount = null!;
    public Text lCreateTime = null!;
    public Image createTimePro = null!;

    private ulong shownAt;

    public static TimeMergeManager Ins => Scene.Get<TimeMergeManager>();

    public TimeMergeData timeMergeData { get; private set; } = new();

    /// <summary>The seconds to the next charge.</summary>
    public ulong curTimeCount { get; private set; }

    /// <returns>False if there is no charge.</returns>
    public bool ReduceCreateCount()
    {
        if (timeMergeData.curCreateCount == 0)
            return false;

        timeMergeData.curCreateCount--;
        if (timeMergeData.startMergeRecoveryTime == 0)
            timeMergeData.startMergeRecoveryTime = Utils.Now;
        CheckTime(Utils.Now);
        SaveData();
        return true;
    }

    public void SetMaxCount()
    {
        timeMergeData.curCreateCount = maxCreateCount;
        CheckTime(Utils.Now);
        SaveData();
    }

    /// <summary>Counts the charges that have come until then.</summary>
    public void CheckTime(ulong now)
    {
        var data = timeMergeData;
        if (data.startMergeRecoveryTime > now)
            data.startMergeRecoveryTime = now; // somebody has set the clock back
        if (data.curCreateCount < maxCreateCount)
        {
            var charges = (now - data.startMergeRecoveryTime) / resetTimeVal;
            data.curCreateCount = Math.Min(maxCreateCount, data.curCreateCount + charges);
            data.startMergeRecoveryTime += charges * resetTimeVal;
        }

        if (data.curCreateCount >= maxCreateCount)
            data.startMergeRecoveryTime = 0;
        curTimeCount = data.startMergeRecoveryTime == 0 ? 0 : resetTimeVal - (now - data.startMergeRecoveryTime);
        Fresh();
        shownAt = now;
    }

    public void SaveData()
    {
        Preferences.SetText(SaveKey, Json.Write(timeMergeData));
        Preferences.Save();
    }

    protected override void OnCreate()
    {
        var text = Preferences.GetText(SaveKey);
        timeMergeData = (text.Length > 0 ? Json.Read<TimeMergeData>(text) : null) ?? new TimeMergeData();
    }

    protected override void OnUpdate()
    {
        var now = Utils.Now;
        if (now != shownAt)
            CheckTime(now);
    }

    private void Fresh()
    {
        lCreateCount.Content = $"{timeMergeData.curCreateCount}/{maxCreateCount}";
        lCreateTime.Content = curTimeCount == 0 ? "" : string.Create(CultureInfo.InvariantCulture, $"00:{curTimeCount:D2}");
        var part = curTimeCount == 0 ? 1 : 1 - (curTimeCount / (float)resetTimeVal);
        var seconds = shownAt == 0 ? 0 : curTimeCount == resetTimeVal ? 0.2f : 1; // until the next one
        Tweens.Kill(createTimePro);
        Tweens.To(createTimePro, () => createTimePro.FillAmount, value => createTimePro.FillAmount = value, part, seconds).Ease(Ease.Linear);
    }
}
