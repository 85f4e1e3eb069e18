-- What mini-games find when they have a script state of their own.
require "tiny_data_mid"
