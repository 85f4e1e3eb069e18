using Ui.Bench;

// The speeds that texts and lists promise.
return Texts.AreQuick() ? 0 : 1;
