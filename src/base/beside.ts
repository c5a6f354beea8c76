/** Where a menu goes that a finger has opened: beside the point that it is about, which stays in sight. */

interface Size {
  width: number;
  height: number;
}

/** In pixels of one box. The menu stays inside the room. */
export interface Bounds {
  left: number;
  top: number;
  right: number;
  bottom: number;
}

/** At the right of the finger, else at the left; where neither has the width, below or above it. */
export function besidePoint(
  x: number,
  y: number,
  { width, height }: Size,
  room: Bounds,
  { gap, top }: { gap: number; top: number },
): [left: number, top: number] {
  const lowest = Math.max(room.top, room.bottom - height);
  const inRoom = (wanted: number) => Math.max(room.top, Math.min(wanted, lowest));
  if (x + gap + width <= room.right) return [x + gap, inRoom(top)];
  if (x - gap - width >= room.left) return [x - gap - width, inRoom(top)];
  const left = Math.max(room.left, room.right - width);
  const hasMoreBelow = room.bottom - y >= y - room.top;
  const isBelow = y + gap + height <= room.bottom || (hasMoreBelow && y - gap - height < room.top);
  return [Math.min(left, Math.max(room.left, x - width / 2)), inRoom(isBelow ? y + gap : y - gap - height)];
}
