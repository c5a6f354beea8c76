import { expect, test } from "vitest";
import { type ReceivedFile, Receiver } from "./receiver";

const full = btoa("x".repeat(786_432));

test.each([
  ["slices in order", [full, full, btoa("end")], [true, true, true], 1_572_867],
  ["an empty file", [], [], 0],
  ["nothing after a short slice", [btoa("end"), full], [true, false], 3],
  ["no slice that is too large or isn't base64", [`${full}AAAA`, "abc", "?!?!"], [false, false, false], 0],
])("takes %s", (_, slices, taken, size) => {
  const files: ReceivedFile[] = [];
  const receiver = new Receiver((file) => files.push(file));
  const file = Number(receiver.begin("scan.zip", ""));
  expect(slices.map((slice) => receiver.chunk(file, slice))).toEqual(taken);
  expect(receiver.end(file)).toBe(true);
  expect(files.map(({ name, type, content }) => [name, type, content.size])).toEqual([
    ["scan.zip", "application/octet-stream", size],
  ]);
  expect(receiver.chunk(file, full)).toBe(false);
});
