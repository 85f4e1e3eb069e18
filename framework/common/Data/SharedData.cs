namespace War.Common;

/// <summary>
/// The texts and arrays of a table file. Records tell their places, and many can tell the same; so that a small damaged file
/// can't fill the memory, there is a limit to what they get in all.
/// </summary>
internal sealed class SharedData(CStreamReader area)
{
    private const long Most = 128 << 20;
    private const int ScriptValueLength = 16;

    private long given;

    public string ReadSTRING(uint place)
    {
        area.SetPosition(place);
        var text = area.ReadSTRING();
        Count(text.Length);
        return text;
    }

    /// <summary>Finds an array; its items can be read next.</summary>
    public CStreamReader FindArray(uint place, int itemLength, out int count)
    {
        area.SetPosition(place);
        count = (int)area.ReadUINT32();
        if (count < 0)
            throw new DataSetException($"数组长度异常  {count}");

        area.AssertRemainBytes((long)count * itemLength);
        Count((long)count * ScriptValueLength);
        return area;
    }

    private void Count(long length)
    {
        given += length;
        if (given > Most)
            throw new DataSetException("变长数据过大");
    }
}
