using Framework.Bench;

// The speeds that the framework promises.
var isKept = LogLines.AreCheap();
isKept &= ScriptFrames.AreShort();
return isKept ? 0 : 1;
