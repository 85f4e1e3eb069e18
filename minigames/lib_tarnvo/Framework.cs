using BraskG;

namespace lib_Tarnvo;

// The framework's classes, made those of all games whose objects are scripts. Only one of these games is open at a time.
public sealed class BraskGame : BraskGame<BraskGame>;

public sealed class BraskGameEntry : BraskGameEntry<BraskGame>;

public sealed class BraskGameEntryGenFromTemplate : BraskGameEntryGenFromTemplate<BraskGame>;

public sealed class BraskGamePath : BraskGamePath<BraskGame>;

public sealed class BraskPoolMgr : BraskPoolMgr<BraskGame>;
