using Engine;

namespace BoxRunner;

public sealed class TopMoney : Component;
