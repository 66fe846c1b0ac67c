import '../theme/theme.css';
import { AppContext } from '@core/services/use-service';
import { BrowserPage } from '@platform/page/browser-page';
import { Page } from '@platform/page/page';
import { StrictMode } from 'react';
import { createRoot } from 'react-dom/client';
import { FlashContainer } from '../flash/flash-container';
import { ConfirmDialog } from '../overlays/confirm-dialog';
import { createKitApp } from './create-kit-app';
import { Gallery } from './gallery';

const query = new URLSearchParams(location.search);
const theme = query.get('theme') ?? 'light';
document.documentElement.dataset.theme = theme;

const { app } = createKitApp();

// Unlike a test, the gallery really downloads, copies and prints.
app.provide(Page, () => new BrowserPage(app));

createRoot(document.getElementById('root') ?? document.body).render(
  <StrictMode>
    <AppContext value={app}>
      <Gallery pageName={query.get('page')} theme={theme} />
      <FlashContainer />
      <ConfirmDialog />
    </AppContext>
  </StrictMode>,
);
