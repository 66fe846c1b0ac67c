// Everything that needs no browser. The slow tests wait for the quick checks, so that a slip is known in seconds.
import { runStaticChecks } from './steps/run-static-checks';
import { runStep } from './steps/run-step';

const hasPassed = (await runStaticChecks()).every(Boolean) && (await runStep('tests', 'vitest run'));
process.exitCode = hasPassed ? 0 : 1;
