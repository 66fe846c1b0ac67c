import { routeView } from '@core/router/route-view';
import { Loaded } from '@ui/states/loaded';
import { BilledQuantities } from '../billed-quantities';
import { HeldHoursRoute } from './held-hours.route';

export const HeldHoursView = routeView(HeldHoursRoute, ({ screen, modelTask }) => (
  <Loaded from={modelTask} empty={{ title: 'Held hours are not billed here' }}>
    {(unit) => <BilledQuantities title="Held Hours" icon="clock" screen={screen} stuom={unit.id} />}
  </Loaded>
));
