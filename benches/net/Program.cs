using Net.Bench;

// The speeds that the network promises.
return Frames.AreQuick() & Races.AreLight() ? 0 : 1;
