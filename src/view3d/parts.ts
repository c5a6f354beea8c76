/** What stands in the scene beside the bottom: spots, fish, the swim spot, and the boat with its sonar's beam. */

import * as three from "./three";

/** Scene metres: east, south, and the depth in metres. */
export interface ScenePoint {
  x: number;
  z: number;
  depth: number;
}

/** A unit for signs, so that they have the same size on every lake, and how much deeper depths look. */
export interface Measure {
  unit: number;
  exaggeration: number;
}

/** The bottom has a colour at each corner. */
export const bottomMaterial = () =>
  new three.MeshStandardMaterial({ vertexColors: true, roughness: 0.9, side: three.DoubleSide });

/** One metre each way: the view stretches it over the lake. */
export const waterSheet = () =>
  new three.Mesh(
    new three.PlaneGeometry(1, 1),
    new three.MeshPhongMaterial({
      color: "#4fb3d9",
      opacity: 0.16,
      transparent: true,
      depthWrite: false,
      side: three.DoubleSide,
      shininess: 80,
    }),
  );

const solid = (color: string, roughness = 0.5) => new three.MeshStandardMaterial({ color, roughness });
const flat = (color: string, opacity = 1) =>
  new three.MeshBasicMaterial({ color, opacity, transparent: opacity < 1 });

function placed(
  geometry: three.BufferGeometry,
  material: three.Material,
  x: number,
  y: number,
  z: number,
): three.Mesh {
  const mesh = new three.Mesh(geometry, material);
  mesh.position.set(x, y, z);
  return mesh;
}

/** A head on the bottom, a float above it, and a line between them. */
export function marker(
  { x, z, depth }: ScenePoint,
  color: string,
  isSpecial: boolean,
  { unit: u, exaggeration }: Measure,
): three.Object3D[] {
  const height = Math.max(0.01, depth * exaggeration);
  const head = isSpecial ? new three.OctahedronGeometry(1.4 * u) : new three.SphereGeometry(0.9 * u, 16, 12);
  return [
    placed(new three.CylinderGeometry(0.12 * u, 0.12 * u, height, 6), flat(color, 0.55), x, -height / 2, z),
    placed(head, solid(color), x, -depth * exaggeration + 0.9 * u, z),
    placed(new three.SphereGeometry(0.6 * u, 12, 10), solid(color), x, 0.4 * u, z),
  ];
}

/** Colour and radius of small, medium and large ones. */
const fishLooks = [
  ["#ffd43b", 0.5],
  ["#ff922b", 0.7],
  ["#e03131", 0.95],
] as const;

export function fishModel(
  { x, z, depth }: ScenePoint,
  size: 0 | 1 | 2,
  { unit, exaggeration }: Measure,
): three.Object3D {
  const [color, radius] = fishLooks[size];
  const fish = placed(
    new three.SphereGeometry(radius * unit, 10, 8),
    solid(color),
    x,
    -depth * exaggeration,
    z,
  );
  fish.scale.x = 1.6;
  return fish;
}

export function flag({ x, z }: ScenePoint, { unit: u }: Measure): three.Object3D[] {
  const cloth = placed(new three.ConeGeometry(1.4 * u, 3 * u, 3), solid("#22c55e"), x + 1.5 * u, 7 * u, z);
  cloth.rotation.z = -Math.PI / 2;
  return [
    placed(new three.CylinderGeometry(0.15 * u, 0.15 * u, 8 * u, 6), solid("#132a2e"), x, 4 * u, z),
    cloth,
  ];
}

/** `heading` counts from the east towards the north, `beam` is the sonar's cone; both in radians. */
export function boat(
  { x, z, depth }: ScenePoint,
  heading: number,
  beam: number,
  { unit: u, exaggeration }: Measure,
): three.Object3D[] {
  const height = Math.max(0.01, depth * exaggeration);
  const radius = Math.max(0.05, depth * Math.tan(beam / 2));
  const cone = placed(
    new three.ConeGeometry(radius, height, 32, 1, true),
    new three.MeshBasicMaterial({
      color: "#ff8a3d",
      opacity: 0.28,
      transparent: true,
      side: three.DoubleSide,
      depthWrite: false,
    }),
    x,
    -height / 2,
    z,
  );
  const footprint = placed(
    new three.CircleGeometry(radius, 32),
    new three.MeshBasicMaterial({
      color: "#ff6a1a",
      opacity: 0.75,
      transparent: true,
      side: three.DoubleSide,
      depthWrite: false,
    }),
    x,
    -height + 0.02,
    z,
  );
  footprint.rotation.x = -Math.PI / 2;

  const hull = new three.Group();
  const bow = placed(new three.ConeGeometry(0.8 * u, 1.4 * u, 4), solid("#d9480f"), 2.2 * u, 0.45 * u, 0);
  bow.rotation.set(0, Math.PI / 4, -Math.PI / 2, "ZYX");
  hull.add(
    placed(new three.BoxGeometry(3.2 * u, 0.9 * u, 1.6 * u), solid("#d9480f"), 0, 0.45 * u, 0),
    bow,
    placed(new three.BoxGeometry(1.2 * u, 0.7 * u, 1.1 * u), solid("#ffffff"), -0.4 * u, 1.2 * u, 0),
  );
  hull.position.set(x, 0, z);
  hull.rotation.y = heading;
  hull.scale.setScalar(1.8);

  const ball = new three.MeshStandardMaterial({ color: "#ff6a1a", emissive: "#662200" });
  return [
    cone,
    footprint,
    hull,
    placed(new three.CylinderGeometry(0.18 * u, 0.18 * u, 12 * u, 8), flat("#ff6a1a"), x, 6 * u, z),
    placed(new three.SphereGeometry(1.3 * u, 20, 14), ball, x, 12.5 * u, z),
  ];
}

/** Through points given as x, y, z; null for fewer than two of them. */
export function line(points: readonly number[], color: string, opacity = 1): three.Line | null {
  if (points.length < 6) return null;
  const geometry = new three.BufferGeometry();
  geometry.setAttribute("position", new three.BufferAttribute(Float32Array.from(points), 3));
  return new three.Line(geometry, new three.LineBasicMaterial({ color, opacity, transparent: opacity < 1 }));
}
