import { createHash } from 'node:crypto';
import {
  existsSync,
  mkdirSync,
  mkdtempSync,
  readdirSync,
  readFileSync,
  renameSync,
  rmSync,
  statSync,
  utimesSync,
} from 'node:fs';
import { join, resolve } from 'node:path';

const BUILDS = resolve('.output/builds');

/** Longer than any run, because a run may still serve a build that a later one has replaced. */
const KEPT_MS = 3 * 60 * 60 * 1000;

const TEST = /\.(test|e2e)\.tsx?$|\.generated\./;

/** Returns the folder that `build` has filled. It builds again only if a file under `sources` has changed. */
export function keptBuild(name: string, sources: readonly string[], build: (folder: string) => void): string {
  const folder = join(BUILDS, `${name}-${fingerprintOf(sources)}`);

  if (!existsSync(folder)) {
    mkdirSync(BUILDS, { recursive: true });
    removeOldBuilds();

    // Builds in a folder of its own first, so that other runs never see half a build. Another run may also finish the same build
    // first.
    const draft = mkdtempSync(`${folder}-`);
    try {
      build(draft);
      if (!existsSync(folder)) renameSync(draft, folder);
    } finally {
      rmSync(draft, { recursive: true, force: true });
    }
  }

  utimesSync(folder, new Date(), new Date());
  return folder;
}

function fingerprintOf(sources: readonly string[]): string {
  const hash = createHash('sha1');
  for (const path of sources.flatMap(filesUnder)) {
    if (!TEST.test(path)) hash.update(`${path}\0`).update(readFileSync(path));
  }
  return hash.digest('hex').slice(0, 12);
}

function filesUnder(path: string): string[] {
  return statSync(path).isDirectory()
    ? readdirSync(path).flatMap((name) => filesUnder(join(path, name)))
    : [path];
}

function removeOldBuilds(): void {
  for (const folder of readdirSync(BUILDS).map((name) => join(BUILDS, name))) {
    if (Date.now() - statSync(folder).mtimeMs > KEPT_MS) rmSync(folder, { recursive: true, force: true });
  }
}
