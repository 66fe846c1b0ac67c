import { routeView } from '@core/router/route-view';
import { EmptyState } from '@ui/states/empty-state';
import { Loaded } from '@ui/states/loaded';
import { OpenTypeRoute } from './open-type.route';

export const OpenTypeView = routeView(OpenTypeRoute, ({ modelTask }) => (
  <Loaded from={modelTask}>
    {(type) => (
      <EmptyState
        icon="material-type"
        title={type.displayName || type.name || 'Material type'}
        description="This type belongs to no supplier. Only administrators can open it."
      />
    )}
  </Loaded>
));
