namespace System.Collections.Generic;

/// <summary>A list from which items can be taken without moving all that follow.</summary>
public class FastList<T> : List<T>
{
    /// <summary>Takes an item out by putting the last one in its place; the order isn't kept.</summary>
    /// <returns>What stands at the index now; nothing if the last item itself was taken out.</returns>
    public T? RemoveAtSwap(int index)
    {
        var last = Count - 1;
        this[index] = this[last];
        RemoveAt(last);
        return index < last ? this[index] : default;
    }
}
