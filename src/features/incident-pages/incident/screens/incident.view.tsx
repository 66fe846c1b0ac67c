import { useRoute } from '@core/router/use-route';
import { observer } from 'mobx-react-lite';
import { IncidentPage } from '../page/incident-page';
import { IncidentRoute } from './incident.route';

export const IncidentView = observer(function IncidentView() {
  return <IncidentPage from={useRoute(IncidentRoute).modelTask} />;
});
