using StbImageSharp;

namespace Engine;

/// <summary>The pixels of a PNG or JPEG file, four bytes each, row by row from the top.</summary>
internal sealed record PictureFile(int Width, int Height, byte[] Pixels)
{
    public const long MostPixels = 8192 * 8192;
    private const long MostPixelsOfOthers = 6000 * 4000; // a camera's photo; the decoder for all kinds takes seconds for more

    /// <exception cref="InvalidDataException">The file is damaged, or too large.</exception>
    public static PictureFile Decode(byte[] file) => PngReader.TryRead(file, MostPixels) ?? DecodeAny(file);

    private static PictureFile DecodeAny(byte[] file)
    {
        using var content = new FiniteStream(file);
        if (ImageInfo.FromStream(content) is not { } info)
            throw new InvalidDataException("This is neither a PNG nor a JPEG picture.");
        if ((long)info.Width * info.Height > MostPixelsOfOthers)
            throw new InvalidDataException($"The picture is too large: {info.Width} x {info.Height} pixels.");

        content.Position = 0;
        var image = ImageResult.FromStream(content, ColorComponents.RedGreenBlueAlpha);
        return new PictureFile(image.Width, image.Height, image.Data);
    }

    /// <summary>The decoder takes zeros behind the end and may go on for ever; here that is an error.</summary>
    private sealed class FiniteStream(byte[] bytes) : MemoryStream(bytes)
    {
        private const int MostReadsAtEnd = 100;

        private int readsAtEnd;

        public override int ReadByte()
        {
            CheckEnd();
            return base.ReadByte();
        }

        public override int Read(byte[] buffer, int offset, int count)
        {
            CheckEnd();
            return base.Read(buffer, offset, count);
        }

        private void CheckEnd()
        {
            if (Position >= Length && ++readsAtEnd > MostReadsAtEnd)
                throw new InvalidDataException("The end of the picture is missing.");
        }
    }
}
