namespace BoxRunner;

/// <summary>Asks whether to go on, or back to the main screen.</summary>
public sealed class PauseDlg : HoldingDlg;
