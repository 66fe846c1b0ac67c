// The route tree needs Vite's globs, which Playwright lacks, so the set-up runs this and keeps what it prints.
import { listScreens } from './list-screens';

process.stdout.write(JSON.stringify(listScreens()));
