/*
 * Builds a navigation mesh out of the world's scenery with Recast and lets Detour search it. The
 * first Query of a running component calls Build, which collects triangles, derives the grid
 * settings and asks Navigation for the mesh as bytes, handing it a fingerprint and Make as the
 * means to produce them. Open then turns the bytes into a NavSurface, which Query and Sample use.
 * A stage that fails its Require throws; Build logs that, and the component has no surface until
 * it is switched off and on again.
 */
#include "engine/navigation/NavMesh.h"

#include <algorithm>
#include <cmath>
#include <functional>
#include <memory>
#include <string_view>

#include <DetourNavMesh.h>
#include <DetourNavMeshBuilder.h>
#include <DetourNavMeshQuery.h>
#include <Recast.h>

#include "engine/core/EngineLog.h"
#include "engine/navigation/Navigation.h"
#include "engine/physics/Physics.h"

namespace Engine {

// Owns Detour's mesh and the query over it. The query keeps a pointer to the mesh, so it is freed
// first.
struct NavSurface {
    ~NavSurface() {
        dtFreeNavMeshQuery(query);
        dtFreeNavMesh(mesh);
    }
    dtNavMesh* mesh = dtAllocNavMesh();
    dtNavMeshQuery* query = dtAllocNavMeshQuery();
};

namespace {

constexpr float kCellHeight = 0.2f;
constexpr float kMostCells = 2048;     // along one side of the map
constexpr float kSmallestIsland = 300; // square units; less than that is the inside of a house
constexpr int kMostNodes = 32768;      // that one search for a path may open

// Makes a deleter of a library's free function, so that whatever Recast or Detour allocates is
// released even when a later stage throws.
template <auto Free>
struct Freer {
    void operator()(auto* thing) const { Free(thing); }
};
template <class T, auto Free>
using Owned = std::unique_ptr<T, Freer<Free>>;

// Throws with the name of the stage that couldn't do its work.
void Require(bool done, const char* stage) {
    if (!done) throw std::runtime_error(stage);
}

rcConfig Settings(const std::vector<Vector3>& corners, float cellSize, float clearance, float height,
                  float step, float slope) {
    // Starts from zeros because Fingerprint hashes the raw bytes, including the fields that aren't
    // set here.
    rcConfig config{};
    rcCalcBounds(&corners[0].x, static_cast<int>(corners.size()), config.bmin, config.bmax);
    const float width = std::max(config.bmax[0] - config.bmin[0], config.bmax[2] - config.bmin[2]);
    // Larger cells keep the grid within its limit: a map 2048 units wide would need 4096 cells of
    // 0.5, so the cells grow to 1.
    config.cs = std::max(cellSize, width / kMostCells);
    config.ch = kCellHeight;
    rcCalcGridSize(config.bmin, config.bmax, config.cs, &config.width, &config.height);
    config.walkableSlopeAngle = slope;
    // Height and clearance round up and the step rounds down, so that rounding never lets a tank
    // through where it doesn't fit. With the default values and cells of 0.5 that makes 15, 5 and
    // 3 cells.
    config.walkableHeight = static_cast<int>(std::ceil(height / config.ch));
    config.walkableClimb = static_cast<int>(step / config.ch);
    config.walkableRadius = static_cast<int>(std::ceil(clearance / config.cs));
    config.maxEdgeLen = static_cast<int>(24 / config.cs);
    config.maxSimplificationError = 1.3f;
    // An area in cells: 300 square units are 1200 cells of 0.5. The merge area below is in cells
    // too but doesn't follow their size.
    config.minRegionArea = static_cast<int>(kSmallestIsland / (config.cs * config.cs));
    config.mergeRegionArea = 400;
    config.maxVertsPerPoly = DT_VERTS_PER_POLYGON;
    config.detailSampleDist = 6 * config.cs;
    config.detailSampleMaxError = config.ch;
    return config;
}

// The corners are those of triangles, three each; only the first of these can be driven on.
std::vector<unsigned char> Make(const rcConfig& config, const std::vector<Vector3>& corners,
                                std::size_t drivable) {
    rcContext context(false);
    const Owned<rcHeightfield, rcFreeHeightField> field(rcAllocHeightfield());
    Require(rcCreateHeightfield(&context, *field, config.width, config.height, config.bmin, config.bmax,
                                config.cs, config.ch),
            "grid");
    const int triangles = static_cast<int>(corners.size() / 3);
    // The triangles share no corners, so each index is simply its own position.
    std::vector<int> order(corners.size());
    for (std::size_t i = 0; i < order.size(); ++i)
        order[i] = static_cast<int>(i);
    // Zero means not walkable. Only the drivable triangles, which come first, are then tested for
    // slope; the others keep their zero but still go into the grid as obstacles.
    std::vector<unsigned char> areas(corners.size() / 3);
    rcMarkWalkableTriangles(&context, config.walkableSlopeAngle, &corners[0].x,
                            static_cast<int>(corners.size()), order.data(), static_cast<int>(drivable / 3),
                            areas.data());
    Require(rcRasterizeTriangles(&context, &corners[0].x, static_cast<int>(corners.size()), order.data(),
                                 areas.data(), triangles, *field, config.walkableClimb),
            "triangles");
    // This filter can make spans walkable, such as a low kerb on drivable ground, while the two
    // after it only take that away. Hence it goes first.
    rcFilterLowHangingWalkableObstacles(&context, config.walkableClimb, *field);
    rcFilterLedgeSpans(&context, config.walkableHeight, config.walkableClimb, *field);
    rcFilterWalkableLowHeightSpans(&context, config.walkableHeight, *field);

    const Owned<rcCompactHeightfield, rcFreeCompactHeightfield> open(rcAllocCompactHeightfield());
    // Each step needs the result of the one before. Eroding by the radius lets the searches treat
    // a tank as a point, and the regions grow from the distance field.
    Require(rcBuildCompactHeightfield(&context, config.walkableHeight, config.walkableClimb, *field, *open) &&
                rcErodeWalkableArea(&context, config.walkableRadius, *open) &&
                rcBuildDistanceField(&context, *open) &&
                rcBuildRegions(&context, *open, 0, config.minRegionArea, config.mergeRegionArea),
            "regions");
    const Owned<rcContourSet, rcFreeContourSet> contours(rcAllocContourSet());
    const Owned<rcPolyMesh, rcFreePolyMesh> polygons(rcAllocPolyMesh());
    const Owned<rcPolyMeshDetail, rcFreePolyMeshDetail> detail(rcAllocPolyMeshDetail());
    Require(rcBuildContours(&context, *open, config.maxSimplificationError, config.maxEdgeLen, *contours) &&
                rcBuildPolyMesh(&context, *contours, config.maxVertsPerPoly, *polygons) &&
                rcBuildPolyMeshDetail(&context, *polygons, *open, config.detailSampleDist,
                                      config.detailSampleMaxError, *detail),
            "polygons");
    Require(polygons->npolys > 0, "surface: there is none");
    // Recast leaves the flags at zero, and Detour's default filter passes only polygons with a
    // flag set. Without this no search would find anything.
    std::fill_n(polygons->flags, polygons->npolys, static_cast<unsigned short>(1));

    dtNavMeshCreateParams params{};
    params.verts = polygons->verts;
    params.vertCount = polygons->nverts;
    params.polys = polygons->polys;
    params.polyAreas = polygons->areas;
    params.polyFlags = polygons->flags;
    params.polyCount = polygons->npolys;
    params.nvp = polygons->nvp;
    params.detailMeshes = detail->meshes;
    params.detailVerts = detail->verts;
    params.detailVertsCount = detail->nverts;
    params.detailTris = detail->tris;
    params.detailTriCount = detail->ntris;
    // Back from cells to units, so these are the rounded values: a clearance of 2.5 with cells of
    // 1 becomes 3.
    params.walkableHeight = static_cast<float>(config.walkableHeight) * config.ch;
    params.walkableRadius = static_cast<float>(config.walkableRadius) * config.cs;
    params.walkableClimb = static_cast<float>(config.walkableClimb) * config.ch;
    std::copy_n(polygons->bmin, 3, params.bmin);
    std::copy_n(polygons->bmax, 3, params.bmax);
    params.cs = config.cs;
    params.ch = config.ch;
    params.buildBvTree = true;
    unsigned char* data = nullptr;
    int size = 0;
    Require(dtCreateNavMeshData(&params, &data, &size), "mesh data");
    // Detour allocated the data, so its own function must free it. That happens after the returned
    // vector has been filled.
    const Owned<unsigned char, dtFree> owned(data);
    return {data, data + size};
}

// Detour writes into what it is given, so it gets a copy.
void Open(NavSurface& surface, const std::vector<unsigned char>& made) {
    auto* const data = static_cast<unsigned char*>(dtAlloc(made.size(), DT_ALLOC_PERM));
    Require(data, "memory");
    std::ranges::copy(made, data);
    // With this flag the mesh frees the copy once it has accepted it; after a failure the copy is
    // still ours.
    if (dtStatusFailed(surface.mesh->init(data, static_cast<int>(made.size()), DT_TILE_FREE_DATA))) {
        dtFree(data);
        throw std::runtime_error("mesh");
    }
    Require(dtStatusSucceed(surface.query->init(surface.mesh, kMostNodes)), "search");
}

// Changes with the settings, the corners or the split between them: the same triangles with
// another drivable count give another mesh.
std::uint64_t Fingerprint(const rcConfig& config, const std::vector<Vector3>& corners, std::size_t drivable) {
    const auto hash = [](const void* bytes, std::size_t size) {
        return std::hash<std::string_view>()({static_cast<const char*>(bytes), size});
    };
    return hash(corners.data(), corners.size() * sizeof(Vector3)) * 31 + hash(&config, sizeof config) * 7 +
           drivable;
}

} // namespace

// Defined here because the header only declares NavSurface, and unique_ptr needs the whole type to
// delete it.
NavMesh::NavMesh() = default;
NavMesh::~NavMesh() = default;

void NavMesh::OnEnable() { GetWorld().Part<Navigation>().meshes.emplace_back(this); }

// Frees the surface, so pointers from Query are no longer valid. Enabling the component again
// leads to a fresh build from the scenery of that moment.
void NavMesh::OnDisable() {
    std::erase(GetWorld().Part<Navigation>().meshes, Ref<NavMesh>(this));
    surface = nullptr;
    built = false;
}

dtNavMeshQuery* NavMesh::Query() {
    // Asking before the component runs gives null but doesn't use up the one attempt.
    if (!built && IsRunning()) Build();
    return surface ? surface->query : nullptr;
}

void NavMesh::Build() {
    // Set before the work, so that a failure isn't repeated and logged at every query.
    built = true;
    auto made = std::make_unique<NavSurface>();
    try {
        Physics& physics = GetWorld().Part<Physics>();
        // Drivable triangles must come first, as Make tells them apart by their count alone. The
        // mask below keeps them from being added twice.
        std::vector<Vector3> corners = physics.SceneryTriangles(Layers::kDrivable);
        const std::size_t drivable = corners.size();
        const std::vector<Vector3> others = physics.SceneryTriangles(Layers::kScenery & ~Layers::kDrivable);
        corners.insert(corners.end(), others.begin(), others.end()); // roofs and rocks are only in the way
        // Also guards Settings, which reads the first corner.
        Require(drivable > 0, "scenery: there is none");
        const rcConfig config = Settings(corners, cellSize, clearance, height, step, slope);
        Open(*made, GetWorld().Part<Navigation>().Surface(Fingerprint(config, corners, drivable),
                                                          [&] { return Make(config, corners, drivable); }));
        // Only a surface that opened gets here; after an exception the unfinished one is destroyed
        // and Query returns null.
        surface = std::move(made);
    } catch (const std::runtime_error& error) {
        EngineLog::Error("{0} has no surface to drive on. It failed with its {1}", GetObject()->Path(),
                         error.what());
    }
}

std::optional<Vector3> NavMesh::Sample(const Vector3& point, float within) {
    dtNavMeshQuery* const query = Query();
    // Written this way round, the last test turns away NaN as well as zero and less.
    if (!query || !IsFinite(point) || !(within > 0)) return std::nullopt;
    // Half the size of the search box on each axis; the cap keeps it finite when the distance is
    // unlimited.
    const Vector3 reach(std::min(within, 1e5f));
    const dtQueryFilter filter;
    dtPolyRef polygon = 0;
    Vector3 nearest(0);
    query->findNearestPoly(&point.x, &reach.x, &filter, &polygon, &nearest.x);
    // The box reaches farther at its corners than the distance allows: within 10, a point 9 away
    // along two axes is inside the box but 12.7 off.
    if (!polygon || glm::distance(point, nearest) > within) return std::nullopt;
    return nearest;
}

} // namespace Engine
