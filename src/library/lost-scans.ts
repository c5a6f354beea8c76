/** Uploads scans again that the account has lost, under their former ids, which names and places refer to. */

import { storedCopy } from "../app/scan-copies";
import { bringBack, type CloudScan, cloudKey } from "./cloud";
import { forgetUploads } from "./recordings";
import { type UploadJob, UpQ } from "./upload-queue";

export const setUpLostScans = () => bringBack.perform(queueAgain);

async function queueAgain(scans: readonly CloudScan[]): Promise<void> {
  const jobs: UploadJob[] = [];
  // Maps a scan's id to the key of the recording on this device that it came from.
  const recordings = await forgetUploads(scans);
  for (const scan of scans) {
    const { id, created_ms, dur_ms, lat, lon } = scan;
    const facts = { created: created_ms ?? "", dur: dur_ms ?? "", lat: lat ?? "", lon: lon ?? "" } as const;
    const copy = cloudKey(scan);
    // A recording goes before the downloaded copy, and a scan with neither gets no job.
    const key = recordings.get(id) ?? ((await storedCopy(copy)) && copy);
    if (key) jobs.push({ key, meta: { name: "", ...facts, id }, after: 0 });
  }
  // Read only after the last `await`: a parallel run may have queued the same scans meanwhile, and
  // nothing can come between this and `put`.
  const queued = UpQ.get();
  // One id may be queued under another key, so either match counts.
  const isQueued = ({ key, meta }: UploadJob) =>
    queued.some((job) => job.key === key || job.meta.id === meta.id);
  UpQ.put([...queued, ...jobs.filter((job) => !isQueued(job))]);
}
