using System.Numerics;

namespace Pack.Solids;

/// <summary>Builds the parts and meshes of a solid from its file.</summary>
internal sealed class SolidBuilder(Job job)
{
    private const string Kit = "common/solids";
    private const float DefaultBevel = 0.06f;

    private readonly Dictionary<string, SolidFile> files = [];

    /// <summary>The width of outlines, in world units; 0 leaves them out.</summary>
    public float OutlineWidth { get; init; } = 0.025f;

    public Fineness Fineness { get; init; } = Fineness.Usual;

    public Part Build()
    {
        var name = Path.GetFileNameWithoutExtension(job.Source);
        var root = new Part(name, Vector3.Zero, Quaternion.Identity);
        Add(root, new Piece { Use = name }, new Context(new Palette(job)), Matrix4x4.Identity);
        root.BuildMeshes(Fineness.HasOutlines ? OutlineWidth : 0);
        return root;
    }

    /// <summary>The movements that the solid's own file names.</summary>
    public string[] Clips => Read(Path.GetFileNameWithoutExtension(job.Source)).Clips;

    /// <summary>Solids stand in the folder of the one that is built, or else in the kit's.</summary>
    private SolidFile Read(string name)
    {
        if (files.TryGetValue(name, out var file))
            return file;

        var path = Path.Combine(job.Folder, name + ".solid").Replace('\\', '/');
        return files[name] = job.ReadJson<SolidFile>(job.Has(path) ? path : $"{Kit}/{name}.solid");
    }

    private void Add(Part part, Piece piece, Context context, Matrix4x4 place)
    {
        context = context.For(piece);
        foreach (var (copy, mirrored) in Placing.Copies(piece))
        {
            var inside = context with { Mirrored = context.Mirrored != mirrored };
            if (piece.Part == null)
                Fill(part, piece, inside, copy * place);
            else
                AddPart(part, inside.Mirrored ? Twin(piece.Part) : piece.Part, piece, inside, copy, place);
        }
    }

    private void AddPart(Part parent, string name, Piece piece, Context context, Matrix4x4 copy, Matrix4x4 place)
    {
        var axes = copy with { Translation = Vector3.Zero } * Placing.Turned(context.TurnOf(name)) * place with { Translation = Vector3.Zero };
        var part = new Part(Unused(parent, name), (copy * place).Translation, Placing.TurnedIn(axes, piece.Rest));
        parent.Parts.Add(part);
        Fill(part, piece, context, axes);
    }

    private void Fill(Part part, Piece piece, Context context, Matrix4x4 place)
    {
        if (piece.Use != null)
            AddFile(part, piece.Use, context, place);
        else if (piece.Pieces != null)
            AddAll(part, piece.Pieces, context, place);
        else
            AddShape(part, piece, context, place);
    }

    private void AddFile(Part part, string name, Context context, Matrix4x4 place)
    {
        try
        {
            var file = Read(name);
            AddAll(part, file.Pieces, context.Within(name, file), place);
        }
        catch (InvalidDataException error) when (name != Path.GetFileNameWithoutExtension(job.Source))
        {
            throw new InvalidDataException($"in {name}: {error.Message}", error);
        }
    }

    private void AddAll(Part part, Piece[] pieces, Context context, Matrix4x4 place)
    {
        foreach (var piece in pieces)
            Add(part, piece, context, place);
    }

    private void AddShape(Part part, Piece piece, Context context, Matrix4x4 place)
    {
        var fineness = Fineness.In(place);
        var surface = ShapeOf(piece, fineness);
        if (piece.Taper is { } taper)
            surface = surface.Tapered(new Vector2(taper[0], taper[^1]));
        if (piece.Flat)
            surface = surface.Faceted();

        var isBody = piece.Grid == null;
        part.Shapes.Add(new Shape(surface.Moved(place), context.Color, isBody ? context.Edge : null, context.Dye, Covers: isBody && context.Color.A == 255));
    }

    private Surface ShapeOf(Piece piece, Fineness fineness) => piece switch
    {
        { Box: [var x, var y, var z] } => Box.Of(new(x, y, z), Bevel(piece, fineness, x, y, z), fineness),
        { Cylinder: [var radius, var height] } => Shapes.Cylinder(radius, radius, height, Bevel(piece, fineness, 2 * radius, height), piece.Sides, fineness),
        { Cone: [var bottom, var top, var height] } => Shapes.Cylinder(bottom, top, height, Bevel(piece, fineness, 2 * bottom, height), piece.Sides, fineness),
        { Sphere: [var radius] } => Shapes.Sphere(radius, piece.Sides, fineness),
        { Sphere: [var x, var y, var z] } => Ellipsoid(new(x, y, z), piece.Sides, fineness),
        { Capsule: [var radius, var height] } => Shapes.Cylinder(radius, radius, height, radius, piece.Sides, fineness),
        { Torus: [var radius, var thickness] } => Shapes.Torus(radius, thickness, piece.Sides, fineness),
        { Lathe: { } drawing } => Shapes.Lathe(Sized(drawing, piece, fineness).Profile.Rounded(piece.Round, fineness), piece.Sides, fineness),
        { Extrude: { } drawing } => Extrusion.Of(Outlines(drawing, piece, fineness), piece.Depth, Bevel(piece, fineness, piece.Depth), fineness),
        { Tube: { } drawing } => Tube.Of(Sized(drawing, piece, fineness).Lines[0], !drawing.IsPath, piece.Radius[0], piece.Radius[^1], piece.Sides, fineness),
        { Grid: [var width, var depth, var columns, var rows] } => Shapes.Grid(width, depth, (int)columns, (int)rows),
        _ => throw new InvalidDataException($"The piece at {piece.At} has no shape, or not all of its numbers."),
    };

    private Surface Ellipsoid(Vector3 radii, int sides, Fineness fineness)
    {
        var largest = MathF.Max(radii.X, MathF.Max(radii.Y, radii.Z));
        return Shapes.Sphere(largest, sides, fineness).Moved(Matrix4x4.CreateScale(radii / largest));
    }

    private IEnumerable<Contour> Outlines(Drawing drawing, Piece piece, Fineness fineness) =>
        Sized(drawing, piece, fineness).Outlines.Select(outline => outline.Rounded(piece.Round, fineness));

    private Drawing Sized(Drawing drawing, Piece piece, Fineness fineness)
    {
        var sized = piece.Fit > 0 ? drawing.Fitted(piece.Fit) : drawing;
        return sized.IsPath ? sized with { Lines = sized.Lines.Select(fineness.Thinned).ToList() } : sized;
    }

    private float Bevel(Piece piece, Fineness fineness, params ReadOnlySpan<float> sizes)
    {
        var smallest = float.MaxValue;
        foreach (var size in sizes)
            smallest = MathF.Min(smallest, size);
        var bevel = MathF.Min(piece.Bevel ?? MathF.Min(DefaultBevel, smallest / 4), smallest / 2);
        return bevel < 2 * fineness.Tolerance ? 0 : bevel; // nobody would see it
    }

    // Further parts of one name are numbered: wheel, wheel-2, wheel-3.
    private static string Unused(Part parent, string name)
    {
        var unused = name;
        for (var number = 2; parent.Parts.Any(part => part.Name == unused); number++)
            unused = $"{name}-{number}";
        return unused;
    }

    private static string Twin(string name) =>
        name.Contains("right") ? name.Replace("right", "left") : name.Replace("left", "right");
}
