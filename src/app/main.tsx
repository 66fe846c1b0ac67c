import '@ui/theme/theme.css';
import { App } from '@core/services/app';
import { AppContext } from '@core/services/use-service';
import { createRoot } from 'react-dom/client';

const root = document.getElementById('root');
if (root) createRoot(root).render(<AppContext value={new App()} />);
