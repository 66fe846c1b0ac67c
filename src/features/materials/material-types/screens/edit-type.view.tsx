import { routeView } from '@core/router/route-view';
import { joinPresent } from '@lib/text/join';
import type { MaterialType } from '@records/materials/material-type';
import { PageLayout } from '@ui/page/page-layout';
import { Loaded } from '@ui/states/loaded';
import { useState } from 'react';
import { MaterialTypeForm } from '../type-form';
import { EditTypeRoute } from './edit-type.route';

export const EditTypeView = routeView(EditTypeRoute, ({ route, modelTask }) => (
  <Loaded from={modelTask}>
    {(type) => <EditType type={type} onDone={() => route.transitionTo('~material-types.show')} />}
  </Loaded>
));

function EditType({ type, onDone }: { type: MaterialType; onDone: () => void }) {
  // Keeps the saved name for the title, while the user types another one.
  const [currentName] = useState(type.name);

  return (
    <PageLayout title={joinPresent(['Edit', currentName])} icon="material-type" width="narrow">
      <MaterialTypeForm type={type} onDone={onDone} />
    </PageLayout>
  );
}
