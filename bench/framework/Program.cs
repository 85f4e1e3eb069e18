using Framework.Bench;

// The speeds that the framework promises.
return LogLines.AreCheap() & Loans.AreCheap() ? 0 : 1;
