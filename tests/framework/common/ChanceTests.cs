using System.Numerics;
using Common;
using War.Common;
using Random = War.Common.Random;

namespace Framework.Tests.Common;

/// <summary>Servers draw the same numbers, so the expected ones come from a program in another language.</summary>
public class ChanceTests
{
    private readonly RandomCore core = new(20261231);

    [Fact]
    public void Seeds_and_states_give_the_known_numbers()
    {
        var zero = new RandomCore(0);
        Assert.Equal((0u, 1u, 1812433254u, 1900727103u), (zero.x, zero.y, zero.z, zero.w));
        Assert.Equal((1900725526u, 1900725046u), (zero.Get(), zero.Get()));

        zero.SetSeed(1);
        var start = zero.state;
        Assert.Equal(3690984874, zero.Get());
        Assert.Equal(1812433254u, zero.GetSeed());
        zero.state = start;
        Assert.Equal(3690984874, zero.Get());
    }

    [Fact]
    public void Whole_numbers_become_fractions_and_bytes()
    {
        Assert.Equal([1, 0.99999988f, 0], [RandomCore.GetFloatFromInt(0x7FFFFF), RandomCore.GetFloatFromInt(0x7FFFFE), RandomCore.GetFloatFromInt(0xFF800000)]);
        Assert.Equal([255, 0, 1], [RandomCore.GetByteFromInt(uint.MaxValue), RandomCore.GetByteFromInt(0x7FFF), RandomCore.GetByteFromInt(0x8000)]);
    }

    [Fact]
    public void Every_kind_of_draw_is_exact_to_the_last_bit()
    {
        Expect([Random.RangedRandom(core, 2f, 1f)], 0x3FE8C71C);
        Expect(Random.RandomUnitVector(core), 0x3F685DD3, 0xBEA56E4E, 0xBE891CD6);
        Expect(Random.RandomUnitVector2(core), 0x3F428192, 0xBF26717A, 0x00000000);
        Expect(Random.RandomQuaternion(core), 0xBE004F25, 0xBE91DF4A, 0xBE5A3B92, 0x3F6D168F);
        Expect(Random.RandomQuaternionUniformDistribution(core), 0x3E5BFDE0, 0xBF35F30E, 0xBF10D33E, 0x3EB7A4EB);
        Expect(Random.RandomPointInsideCube(core, new(1, 2, 3)), 0x3EFC1CFF, 0xBFE714CC, 0xBF9C6A04);
        Expect(Random.RandomPointBetweenCubes(core, new(1, 2, 3), new(4, 7, 9)), 0x3FB9A437, 0x40C63F4E, 0xC10E21C5);
        Expect(Random.RandomPointInsideUnitSphere(core), 0x3F3791A0, 0x3EBCEFF7, 0xBF08A0B0);
        Expect(Random.RanomPointInsideEllipsoid(core, new(1, 2, 3)), 0xBEE260A9, 0x3F807D39, 0x3FAC0401);
        Expect(Random.RandomPointBetweenSphere(core, 2, 5), 0xBF8F954E, 0x3EBD5C8F, 0xC08BD6DD);
        Expect(Random.RandomPointBetweenEllipsoid(core, new(1, 2, 3), 0.5f), 0xBF16529B, 0xBFA4DDBB, 0x3F873F70);
        var onCircle = Random.RandomPointInsideUnitCircle(core);
        Expect([onCircle.X, onCircle.Y], 0xBD0AB1B9, 0x3E60B3DC);
        Expect(Random.RandomBarycentricCoord(core), 0x3DE445B2, 0x3DE9AAE2, 0x3F4641EE);
        Assert.Equal((3856458124u, 3213250412u, 1678656603u, 3096353454u), (core.x, core.y, core.z, core.w));
    }

    [Fact]
    public void Whole_numbers_lie_in_their_range()
    {
        var before = core.x;
        Assert.Equal(5, Random.RangedRandom(core, 5, 5));
        Assert.Equal(before, core.x);

        int[] Draw(int min, int max) => [.. Enumerable.Range(0, 200).Select(_ => Random.RangedRandom(core, min, max)).Distinct().Order()];
        Assert.Equal([0], Draw(0, 1));
        Assert.Equal([1, 2, 3], Draw(3, 0));
        Assert.Equal([-2, -1, 0, 1], Draw(-2, 2));
        Assert.Contains(Draw(int.MinValue, int.MaxValue), static number => number > 1_000_000_000);
    }

    [Theory]
    [InlineData(0.5f, 0.5f, true, true)]
    [InlineData(0.5f, 0, true, false)]
    [InlineData(1, 0.5f, false, true)]
    [InlineData(0.5f, 1, false, true)]
    [InlineData(0, 0.5f, true, false)] // the edge that closes the polygon
    [InlineData(0, 2, false, false)] // beyond it
    [InlineData(0, 0, false, false)]
    [InlineData(0, 1, false, false)]
    [InlineData(1, 1, false, true)]
    [InlineData(2, 0.25f, false, false)]
    [InlineData(0.5f, -0.1f, false, false)]
    [InlineData(float.NaN, 0, false, false)]
    public void Points_lie_in_a_square_or_not(float x, float y, bool counterClockwise, bool clockwise)
    {
        List<Vector2> square = [new(0, 0), new(1, 0), new(1, 1), new(0, 1)];
        Assert.True(MathUtil.IsConvexCCW(square));
        Assert.Equal(counterClockwise, MathUtil.IsInConvex(new(x, y), square));

        square.Reverse(1, 3);
        Assert.False(MathUtil.IsConvexCCW(square));
        Assert.Equal(clockwise, MathUtil.IsInConvex(new(x, y), square));

        Assert.False(MathUtil.IsConvexCCW(square[..2]));
        Assert.Throws<ArgumentException>(() => MathUtil.IsInConvex(default, square[..2]));
    }

    private static void Expect(Vector3 drawn, params uint[] bits) => Expect([drawn.X, drawn.Y, drawn.Z], bits);

    private static void Expect(Quaternion drawn, params uint[] bits) => Expect([drawn.X, drawn.Y, drawn.Z, drawn.W], bits);

    private static void Expect(float[] drawn, params uint[] bits) => Assert.Equal(bits, drawn.Select(BitConverter.SingleToUInt32Bits));
}
