import { routeView } from '@core/router/route-view';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { Switch } from '@ui/inputs/switch';
import { PageLayout } from '@ui/page/page-layout';
import { MaterialTypeList } from '../type-list';
import { AdminTypesRoute } from './types.route';

export const AdminTypesView = routeView(AdminTypesRoute, ({ screen, modelTask }) => (
  <PageLayout
    title="Material Types"
    icon="material-type"
    actions={
      <BtnLinkTo to="~material-types.new" variant="primary" icon="plus">
        New Material Type
      </BtnLinkTo>
    }
    toolbar={
      <Switch
        label="Archived types"
        value={screen.includeSoftDeleted}
        onChange={(isOn) => (screen.includeSoftDeleted = isOn)}
      />
    }
  >
    <MaterialTypeList
      from={modelTask}
      supplierId={screen.materialSupplierId}
      includesArchived={screen.includeSoftDeleted}
      isFlat={!!screen.parentMaterialId}
      canEdit
    />
  </PageLayout>
));
