using System.Collections;

/// <summary>A list whose array anybody may read and write. Only its first <see cref="size"/> places count.</summary>
public class GrowList<T> : IEnumerable<T>
{
    private const int LeastLength = 32;

    public T[]? buffer;
    public int size;

    /// <summary>Positive if the first one belongs behind the second.</summary>
    public delegate int CompareFunc(T left, T right);

    public T this[int i]
    {
        get => buffer![i];
        set => buffer![i] = value;
    }

    public void Add(T item) => Insert(size, item);

    /// <summary>Puts an item at a place, or at the end if there is no such place.</summary>
    public void Insert(int index, T item)
    {
        if (buffer == null || size == buffer.Length)
            AllocateMore();
        if (index < 0 || index > size)
            index = size;
        Array.Copy(buffer!, index, buffer!, index + 1, size - index);
        buffer![index] = item;
        size++;
    }

    public bool Contains(T item) => IndexOf(item) >= 0;

    public int IndexOf(T item) => buffer == null ? -1 : Array.IndexOf(buffer, item, 0, size);

    public bool Remove(T item)
    {
        var index = IndexOf(item);
        RemoveAt(index);
        return index >= 0;
    }

    public void RemoveAt(int index)
    {
        if (index < 0 || index >= size)
            return;

        size--;
        Array.Copy(buffer!, index + 1, buffer!, index, size - index);
        buffer![size] = default!;
    }

    /// <summary>Takes the last item, if there is one.</summary>
    public T? Pop()
    {
        if (size == 0)
            return default;

        var last = buffer![size - 1];
        RemoveAt(size - 1);
        return last;
    }

    /// <summary>Empties the list, but keeps its array with what is in it.</summary>
    public void Clear() => size = 0;

    public void Release()
    {
        size = 0;
        buffer = null;
    }

    /// <summary>Makes the array as long as the list.</summary>
    public void Trim()
    {
        if (size == 0)
            buffer = null;
        else
            Array.Resize(ref buffer, size);
    }

    /// <summary>The list's own array, or null if it is empty.</summary>
    public T[]? ToArray()
    {
        Trim();
        return buffer;
    }

    /// <summary>Equal items keep their order. The comparer need only tell who belongs behind whom.</summary>
    public void Sort(CompareFunc comparer)
    {
        var sorted = this.Order(Comparer<T>.Create((left, right) => comparer(left, right) > 0 ? 1 : comparer(right, left) > 0 ? -1 : 0)).ToArray();
        sorted.CopyTo(buffer ?? [], 0);
    }

    public IEnumerator<T> GetEnumerator()
    {
        for (var i = 0; i < size; i++)
            yield return buffer![i];
    }

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    private void AllocateMore() => Array.Resize(ref buffer, Math.Max((buffer?.Length ?? 0) * 2, LeastLength));
}
