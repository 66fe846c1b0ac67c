// The route tree needs Vite's globs, which Playwright lacks, so the set-up runs this and keeps what it prints.
import { listRoutes } from '@app/routes/list-routes';

process.stdout.write(JSON.stringify(listRoutes().filter((route) => route.hasScreen)));
