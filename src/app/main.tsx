import '@ui/theme/theme.css';
import './frame/frame.css';
import './transitions/transitions.css';
import { App } from '@core/services/app';
import { Configuration } from '@platform/configuration/configuration';
import { narrowSecurityPolicy } from '@platform/configuration/security-policy';
import { providePlatform } from '@platform/provide-platform';
import { Native } from '@platform/shell/native';
import { createRoot } from 'react-dom/client';
import { Client } from './client';
import { provideClient } from './provide-client';
import { startClient } from './start-client';
import { addLinkTags } from './start-up/add-link-tags';
import { AppUpdates } from './start-up/app-updates';
import { NewDay } from './start-up/new-day';

const root = document.getElementById('root') ?? document.body;

async function main(isRestart: boolean): Promise<void> {
  const app = new App();
  await providePlatform(app);
  provideClient(app);

  if (!isRestart) {
    narrowSecurityPolicy(document, app.use(Configuration));
    addLinkTags(app.use(Configuration));
  }
  const views = createRoot(root);
  views.render(<Client app={app} />);
  app.use(Native).announceLoaded();

  const stop = () => {
    views.unmount();
    app.destroy();
  };
  addEventListener('client:stop', stop, { once: true });

  await startClient(app);
  app.use(AppUpdates).start();
  app.use(NewDay).start();
}

function start({ isRestart = false } = {}): void {
  main(isRestart).catch((error: unknown) => {
    document.getElementById('splash')?.remove();
    root.textContent = `The application could not start. ${error instanceof Error ? error.message : ''}`;
    reportError(error);
  });
}

start();

// The crawl starts a new application for each screen with these two events. That is much faster than loading the page again.
addEventListener('client:start', () => start({ isRestart: true }));
