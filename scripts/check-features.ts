// Refuses imports from a later area, and features that depend on one another in a circle. Lint sees only circles of files.
import { readdirSync, readFileSync } from 'node:fs';
import { areaFaults } from './steps/area-faults';
import { AREAS } from './steps/areas';
import { featureCircles } from './steps/feature-circles';

const paths = readdirSync('src/features', { recursive: true, encoding: 'utf8' })
  .filter((path) => /(?<!\.test)\.tsx?$/.test(path))
  .map((path) => `src/features/${path.replaceAll('\\', '/')}`);

const sources = Object.fromEntries(paths.map((path) => [path, readFileSync(path, 'utf8')]));
const faults = areaFaults(sources, AREAS);
const circles = featureCircles(sources);

for (const fault of faults) console.error(fault);

for (const steps of circles) {
  console.error(
    'These features form a circle. Move what they share into one of them, a third, or an earlier layer.',
  );
  for (const step of steps) console.error(`  ${step}`);
}

process.exitCode = faults.length + circles.length > 0 ? 1 : 0;
