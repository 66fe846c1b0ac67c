import '@ui/theme/theme.css';
import './frame/frame.css';
import './transitions/transitions.css';
import { App } from '@core/services/app';
import { Configuration } from '@platform/configuration/configuration';
import { providePlatform } from '@platform/provide-platform';
import { Native } from '@platform/shell/native';
import { createRoot } from 'react-dom/client';
import { Client } from './client';
import { provideClient } from './provide-client';
import { startClient } from './start-client';
import { addLinkTags } from './start-up/add-link-tags';
import { AppUpdates } from './start-up/app-updates';

async function main(root: HTMLElement): Promise<void> {
  const app = new App();
  await providePlatform(app);
  provideClient(app);

  addLinkTags(app.use(Configuration));
  createRoot(root).render(<Client app={app} />);
  app.use(Native).announceLoaded();

  await startClient(app);
  app.use(AppUpdates).start();
}

const root = document.getElementById('root') ?? document.body;

main(root).catch((error: unknown) => {
  root.textContent = `The application could not start. ${error instanceof Error ? error.message : ''}`;
  reportError(error);
});
