using Ui.Bench;

// The speeds that texts and lists promise.
return Texts.AreQuick() & Lists.AreShort() ? 0 : 1;
