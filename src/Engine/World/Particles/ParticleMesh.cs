/*
 * Turns the living state of a particle system into vertices in world coordinates. Fill empties the
 * shared lists, sends the particles through Add in drawing order and hands the result to the mesh;
 * Draw then queues that mesh, so Fill has to come first in a frame. For each particle Add asks for
 * size, axes and colour, and writes either a copy of the look's mesh or a quad. The lists for
 * places, uv and colours grow together, and the indices count into them.
 */
using Microsoft.Xna.Framework;

namespace Zorvishek.Engine.World;

/// <summary>All particles of a system as one mesh in the world, made anew in each frame that shows them.</summary>
internal sealed class ParticleMesh : IDisposable
{
    /// <summary>
    /// Each corner is its own uv as well; minus a half it becomes a place around the middle of the
    /// quad.
    /// </summary>
    private static readonly Vector2[] s_corners = [new(0, 0), new(0, 1), new(1, 1), new(1, 0)];
    /// <summary>
    /// Two triangles that share the diagonal from corner 0 to corner 2. It depends on the order of
    /// s_corners, so change both together.
    /// </summary>
    private static readonly int[] s_quad = [0, 1, 2, 0, 2, 3];

    private readonly Mesh _mesh = new();
    private readonly List<Vector3> _vertices = [];
    private readonly List<Vector2> _uv = [];
    private readonly List<Color> _colours = [];
    private readonly List<int> _indices = [];

    public BoundingBox Box => _mesh.Bounds;

    public void Fill(ParticleSystem system, WorldCamera camera)
    {
        _vertices.Clear();
        _uv.Clear();
        _colours.Clear();
        _indices.Clear();
        if (system.Look.RenderMode != ParticleRenderMode.None)
        {
            foreach (var particle in Sorted(system, camera))
                Add(system, particle, camera);
        }
        // Done for empty lists too, or the particles of an earlier frame would stay in the mesh.
        _mesh.SetVertices([.. _vertices], [.. _uv], [.. _colours]);
        _mesh.SetTriangles([.. _indices]);
    }

    public void Draw(WorldPainter painter, ParticleLook look)
    {
        // The vertices are in the world already; the system's own matrix here would move them
        // twice.
        if (look.Material is not null)
            painter.Add(_mesh, 0, look.Material, Matrix.Identity);
    }

    public void Dispose() => _mesh.Dispose();

    private static IEnumerable<Particle> Sorted(ParticleSystem system, WorldCamera camera)
    {
        // How far along the view, not the straight distance to the camera.
        float Depth(Particle particle) =>
            Vector3.Dot(Vector3.Transform(particle.Place, system.ToWorld), camera.Forward);

        // What comes later is drawn later and lies on top: farthest first for Distance, youngest
        // first for OldestInFront. The sorting runs while Fill loops, so the system's particles
        // must not change meanwhile.
        return system.Look.SortMode switch
        {
            ParticleSortMode.Distance or ParticleSortMode.Depth => system.Particles.OrderByDescending(Depth),
            ParticleSortMode.DistanceReversed or ParticleSortMode.DepthReversed => system.Particles.OrderBy(Depth),
            ParticleSortMode.OldestInFront => system.Particles.OrderBy(particle => particle.Age),
            ParticleSortMode.YoungestInFront => system.Particles.OrderByDescending(particle => particle.Age),
            _ => system.Particles,
        };
    }

    private void Add(ParticleSystem system, in Particle particle, WorldCamera camera)
    {
        var look = system.Look;
        var place = Vector3.Transform(particle.Place, system.ToWorld);
        var size = look.Limited(SizeOf(system, particle), camera) * look.Flipped(particle.Chance);
        // Has to run before size is used, because it lengthens size.Y of stretched particles. That
        // comes after Limited, so the limit does not hold for the added length.
        var axes = AxesOf(system, particle, camera, ref size);
        var colour = ColourOf(system, particle);

        // In Mesh mode without a mesh the particle becomes a quad.
        if (look is { RenderMode: ParticleRenderMode.Mesh, Mesh: { } mesh })
        {
            // The mesh counts its vertices from 0: with 24 in the list already, its index 3 has to
            // become 27.
            var first = _vertices.Count;
            var toWorld = Matrix.CreateScale(size) * axes * Matrix.CreateTranslation(place);
            for (var i = 0; i < mesh.VertexCount; i++)
                AddCorner(Vector3.Transform(mesh.Vertex(i) + look.Pivot, toWorld), mesh.UV(i), colour);
            // All submeshes go into one list of triangles, as Draw paints with a single material.
            for (var submesh = 0; submesh < mesh.SubmeshCount; submesh++)
            {
                foreach (var index in mesh.Triangles(submesh))
                    _indices.Add(first + index);
            }
            return;
        }

        // Before the corners are added, while the count is still the index of the first one.
        foreach (var index in s_quad)
            _indices.Add(_vertices.Count + index);
        foreach (var corner in s_corners)
        {
            // With size 2 and no pivot, corner (1, 0) lands at (1, -1, 0). The pivot is added
            // before scaling and so grows with the particle.
            var at = new Vector3(corner.X - 0.5f + look.Pivot.X, corner.Y - 0.5f + look.Pivot.Y, look.Pivot.Z) * size;
            AddCorner(place + Vector3.TransformNormal(at, axes), corner, colour);
        }
    }

    private void AddCorner(Vector3 place, Vector2 uv, Color colour)
    {
        _vertices.Add(place);
        _uv.Add(uv);
        _colours.Add(colour);
    }

    private static Vector3 SizeOf(ParticleSystem system, in Particle particle)
    {
        var (share, chance, size) = (particle.Age / particle.Lifetime, particle.Chance, particle.Size);
        if (system.SizeOverLifetime is { Enabled: true } life)
            size *= life.SeparateAxes
                ? new(
                    life.X.Evaluate(share, chance) * life.XMultiplier,
                    life.Y.Evaluate(share, chance) * life.YMultiplier,
                    life.Z.Evaluate(share, chance) * life.ZMultiplier
                )
                : new Vector3(life.Size.Evaluate(share, chance) * life.SizeMultiplier);
        if (system.SizeBySpeed is { Enabled: true } speed)
        {
            var at = particle.SpeedShare(speed.Range);
            size *= speed.SeparateAxes
                ? new(
                    speed.X.Evaluate(at, chance) * speed.XMultiplier,
                    speed.Y.Evaluate(at, chance) * speed.YMultiplier,
                    speed.Z.Evaluate(at, chance) * speed.ZMultiplier
                )
                : new Vector3(speed.Size.Evaluate(at, chance) * speed.SizeMultiplier);
        }
        return size;
    }

    /// <summary>Where right, up and out of a particle point in the world.</summary>
    private static Matrix AxesOf(ParticleSystem system, in Particle particle, WorldCamera camera, ref Vector3 size)
    {
        var look = system.Look;
        var turn = Matrix.CreateFromYawPitchRoll(particle.Turn.Y, particle.Turn.X, particle.Turn.Z);
        var velocity = Vector3.TransformNormal(particle.Velocity, system.ToWorld);
        switch (look.RenderMode)
        {
            // One that stands still has no direction to stretch along and is aligned further down.
            // A moving one ignores its turn. With size 0.5, LengthScale 2, speed 3 and
            // VelocityScale 0.1 it becomes 1.3 long.
            case ParticleRenderMode.Stretched when velocity != Vector3.Zero:
                var along = Vector3.Normalize(velocity);
                size.Y = size.Y * look.LengthScale + velocity.Length() * look.VelocityScale;
                return Axes(Across(along, camera.Forward), along, -camera.Forward);
            case ParticleRenderMode.HorizontalBillboard:
                // The turn comes first, in the particle's own axes; then the quad is laid flat,
                // its upper side towards z.
                return turn * Axes(Vector3.UnitX, Vector3.UnitZ, Vector3.UnitY);
            case ParticleRenderMode.VerticalBillboard:
                return turn * Axes(camera.Right, Vector3.UnitY, -camera.Forward);
        }
        // View and Facing both end in the last arm, parallel to the picture, and so does Velocity
        // without any speed. Local drops the translation because the place is added separately,
        // but keeps the system's scale.
        return look.Alignment switch
        {
            ParticleAlignment.World => turn,
            ParticleAlignment.Local => turn * system.ToWorld with { Translation = Vector3.Zero },
            ParticleAlignment.Velocity when velocity != Vector3.Zero => turn
                * Axes(Across(Vector3.UnitY, velocity), Vector3.UnitY, Vector3.Normalize(velocity)),
            _ => turn * Axes(camera.Right, camera.Up, -camera.Forward),
        };
    }

    private static Matrix Axes(Vector3 right, Vector3 up, Vector3 outwards) =>
        new(new Vector4(right, 0), new Vector4(up, 0), new Vector4(outwards, 0), new Vector4(0, 0, 0, 1));

    private static Vector3 Across(Vector3 up, Vector3 forward)
    {
        var across = Vector3.Cross(up, forward);
        // Nearly parallel vectors have a cross product close to zero, which cannot be normalized,
        // so x stands in.
        return across.LengthSquared() > 1e-6f ? Vector3.Normalize(across) : Vector3.UnitX;
    }

    private static Color ColourOf(ParticleSystem system, in Particle particle)
    {
        var colour = particle.Color;
        if (system.ColorOverLifetime is { Enabled: true } life)
            colour *= life.Color.Evaluate(particle.Age / particle.Lifetime, particle.Chance);
        if (system.ColorBySpeed is { Enabled: true } speed)
            colour *= speed.Color.Evaluate(particle.SpeedShare(speed.Range), particle.Chance);
        // Multiplies the colour by its alpha, so it must stay the last step: (1, 0.5, 0, 0.5)
        // becomes (0.5, 0.25, 0, 0.5).
        return Color.FromNonPremultiplied(colour);
    }
}
