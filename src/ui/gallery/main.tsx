import '../theme/theme.css';
import { App } from '@core/services/app';
import { AppContext } from '@core/services/use-service';
import { StrictMode } from 'react';
import { createRoot } from 'react-dom/client';
import { Gallery } from './gallery';

const query = new URLSearchParams(location.search);
const theme = query.get('theme') ?? 'light';
document.documentElement.dataset.theme = theme;

const app = new App();

createRoot(document.getElementById('root') ?? document.body).render(
  <StrictMode>
    <AppContext value={app}>
      <Gallery pageName={query.get('page')} theme={theme} />
    </AppContext>
  </StrictMode>,
);
