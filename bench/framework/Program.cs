using Framework.Bench;

// The speeds that the framework promises.
return LogLines.AreCheap() ? 0 : 1;
