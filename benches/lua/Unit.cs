using System.Runtime.CompilerServices;

// Compiled twice: as it is, and with patch slots.
#if WOVEN
namespace Woven;
#else
namespace Plain;
#endif

public class Unit
{
    public int Health { get; set; } = 3;

    public int Add(int a, int b) => a + b;

    [MethodImpl(MethodImplOptions.NoInlining)]
    public int AddApart(int a, int b) => a + b;

    public virtual int Grow(int by) => Health + by;
}
