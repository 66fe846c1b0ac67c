import { MemoryHistory } from '@core/router/history/memory-history';
import { RouterHistory } from '@core/router/history/router-history';
import { Router } from '@core/router/router';
import { emptyPage, mount } from '@core/router/tree/mount';
import { RouteTree } from '@core/router/tree/route-tree';
import { App } from '@core/services/app';
import { provideStandIns } from '@platform/provide-stand-ins';

const ROUTES = mount('about', { 'glossary-terms': emptyPage, 'material-types': emptyPage });

/** The least that the pieces of the kit need: stand-ins, and two screens to link to. */
export function createKitApp() {
  const app = new App();
  const standIns = provideStandIns(app);

  app
    .provide(RouteTree, () => RouteTree.from({ names: ['about.third-party-status'], mounts: [ROUTES] }))
    .provide(RouterHistory, () => new MemoryHistory(app, '/about/glossary-terms'));
  app.use(Router).start();

  return { app, ...standIns };
}
