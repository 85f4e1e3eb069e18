using Engine;

namespace CoinPicker;

public sealed class Board : Component
{
    public void Take(Coin coin)
    {
        coin.Object.DestroyNow();
        if (Object.Find<Coin>(In.Children) == null)
            CoinPickerEnter.Instance.Success();
    }

    public void Explode() => CoinPickerEnter.Instance.Fail();
}

public sealed class Coin : Component, IPointerClick
{
    public void OnPointerClick(PointerEvent pointer) => Object.Get<Board>(In.Parents).Take(this);
}
