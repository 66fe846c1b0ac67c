import { routeView } from '@core/router/route-view';
import { PageLayout } from '@ui/page/page-layout';
import { Loaded } from '@ui/states/loaded';
import { MaterialTypeForm } from '../type-form';
import { NewTypeRoute } from './new-type.route';

export const NewTypeView = routeView(NewTypeRoute, ({ route, modelTask }) => (
  <PageLayout
    title="New Material Type"
    subtitle={modelTask.value?.materialSupplier?.name}
    icon="material-type"
    width="narrow"
  >
    <Loaded from={modelTask}>
      {(type) => (
        <MaterialTypeForm
          type={type}
          onDone={(saved) =>
            saved
              ? route.transitionTo('~material-types.show', { params: { material_type_id: saved.id } })
              : route.transitionTo('~material-types')
          }
        />
      )}
    </Loaded>
  </PageLayout>
));
