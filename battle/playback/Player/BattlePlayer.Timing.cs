using System.Globalization;
using Engine;

namespace War.Battle;

/// <summary>When a step of the report plays, in seconds from the battle's beginning.</summary>
public sealed class BattleReportTimeData
{
    public int reportIndex;
    public double startTime;
    public double endTime;
}

// How long battles last, by the kind of their stage.
public sealed partial class BattlePlayer
{
    public Dictionary<int, List<BattleReportTimeData>> reportTimeDataDic { get; set; } = [];

    public Dictionary<int, double> battlePredictTimes { get; set; } = [];

    /// <summary>A line for each time that scripts have measured.</summary>
    public string realTimeDataOutPut { get; set; } = "";

    public void SetNeedSaveTimeDataDic(bool value) => needSaveTimeDataDic = value;

    /// <summary>Computes the table of the present battle.</summary>
    public void ExecuteBattleDuration()
    {
        var table = reportTimeDataDic[battleStageType] = [];
        var sum = prelude.Sum(static episode => episode.GetDuration());
        foreach (var episode in episodes)
        {
            var (start, duration) = (Math.Round(sum, 2), episode.GetDuration());
            sum += duration;
            if (duration > 0)
                table.Add(new BattleReportTimeData { reportIndex = episode.reportIndex, startTime = start, endTime = sum });
        }

        battlePredictTimes[battleStageType] = sum + postlude.Sum(static episode => episode.GetDuration());
    }

    public double GetBattlePredictTime(int battleStageType) => battlePredictTimes.GetValueOrDefault(battleStageType);

    /// <summary>When a step begins; for one after the last, when that begins.</summary>
    public double GetTimeByTargetReportIndex(int stageType, int reportIndex)
    {
        if (!reportTimeDataDic.TryGetValue(stageType, out var table) || table.Count == 0)
            return 0;

        var found = table.Find(step => step.reportIndex == reportIndex) ?? (table[^1].reportIndex < reportIndex ? table[^1] : null);
        return found?.startTime ?? 0;
    }

    public int GetReportIndexByTime(int stageType, double targetTime) =>
        reportTimeDataDic.GetValueOrDefault(stageType)?.Find(step => step.startTime <= targetTime && targetTime < step.endTime)?.reportIndex ?? 0;

    public void ClearMultipleBattleDatas()
    {
        battlePredictTimes.Clear();
        reportTimeDataDic.Clear();
    }

    public void WriteRealTimeData(string? res, double duration, double startTime, double endTime, string? typeName, int reportIndex) =>
        realTimeDataOutPut += string.Create(CultureInfo.InvariantCulture, $"{res}\t{duration:G15}\t{startTime:G15}\t{endTime:G15}\t{typeName}\t{reportIndex}\n");

    public double GetBttaleTime() => Time.Now - startTime;
}
