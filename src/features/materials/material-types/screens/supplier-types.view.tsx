import { routeView } from '@core/router/route-view';
import { MaterialSitePicker } from '@features/record-controls/pickers/material-pickers';
import { SessionUser } from '@session/user/session-user';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { BtnWell } from '@ui/buttons/btn-well';
import { Switch } from '@ui/inputs/switch';
import { PageLayout } from '@ui/page/page-layout';
import { useState } from 'react';
import { MaterialTypeList } from '../type-list';
import { SupplierTypesRoute } from './types.route';

export const SupplierTypesView = routeView(SupplierTypesRoute, ({ route, screen, modelTask }) => {
  const canEdit = route.use(SessionUser).isMemberOfBranch;
  const supplierId = route.param('material_supplier_id');
  const [siteId, setSiteId] = useState<string | null>(null);
  const [expandsAll, setExpandsAll] = useState(false);

  return (
    <PageLayout
      title="Material Types"
      icon="material-type"
      actions={
        canEdit && (
          <BtnLinkTo to="~material-types.new" variant="primary" icon="plus">
            New Material Type
          </BtnLinkTo>
        )
      }
      toolbar={
        <BtnWell isOneLineOnPhone className="print:flex">
          <Switch
            label="Generic types"
            value={screen.showGeneric}
            onChange={(isOn) => (screen.showGeneric = isOn)}
          />
          <Switch
            label="Archived types"
            value={screen.includeSoftDeleted}
            onChange={(isOn) => (screen.includeSoftDeleted = isOn)}
          />
          <Switch label="Expand all" value={expandsAll} onChange={setExpandsAll} />
          <MaterialSitePicker
            label="Mix designs at"
            isLabelHidden
            blankLabel="Mix designs at any site"
            isClearable
            className="w-full sm:w-60"
            supplierId={supplierId}
            value={siteId}
            onChange={setSiteId}
          />
        </BtnWell>
      }
    >
      <MaterialTypeList
        key={String(expandsAll)}
        from={modelTask}
        supplierId={supplierId}
        includesArchived={screen.includeSoftDeleted}
        isFlat={!!screen.parentMaterialId}
        siteIds={siteId ? [siteId] : []}
        {...{ canEdit, expandsAll }}
      />
    </PageLayout>
  );
});
