namespace War.Common;

/// <summary>A data set can't be read. Its callers get the message from GetLastError.</summary>
internal sealed class DataSetException(string message) : Exception(message);
