using Framework.Bench;

// The speeds that the framework promises.
return LogLines.AreCheap() & Loans.AreCheap() & ScriptFrames.AreShort() & TableCopies.AreQuick() ? 0 : 1;
