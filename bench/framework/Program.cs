using Framework.Bench;

// The speeds that the framework promises.
return LogLines.AreCheap() & Loans.AreCheap() & ScriptFrames.AreShort() ? 0 : 1;
