import { routeView } from '@core/router/route-view';
import { MaterialSupplierPicker } from '@features/record-controls/pickers/material-pickers';
import { BtnLinkTo } from '@ui/buttons/btn-link-to';
import { BtnWell } from '@ui/buttons/btn-well';
import { Switch } from '@ui/inputs/switch';
import { PageLayout } from '@ui/page/page-layout';
import { useState } from 'react';
import { MaterialTypeList } from '../type-list';
import { AdminTypesRoute } from './types.route';

export const AdminTypesView = routeView(AdminTypesRoute, ({ screen, modelTask }) => {
  const [expandsAll, setExpandsAll] = useState(false);

  return (
    <PageLayout
      title="Material Types"
      icon="material-type"
      actions={
        <BtnLinkTo
          to="~material-types.new"
          query={{ materialSupplierId: screen.materialSupplierId || null }}
          variant="primary"
          icon="plus"
        >
          New Material Type
        </BtnLinkTo>
      }
      toolbar={
        <BtnWell>
          <MaterialSupplierPicker
            label="Material supplier"
            isLabelHidden
            blankLabel="Generic types"
            isClearable
            className="w-full sm:w-60"
            value={screen.materialSupplierId || null}
            onChange={(id: string | null) => (screen.materialSupplierId = id ?? '')}
          />
          {screen.materialSupplierId && (
            <Switch
              label="Generic types"
              value={screen.showGeneric}
              onChange={(isOn) => (screen.showGeneric = isOn)}
            />
          )}
          <Switch
            label="Archived types"
            value={screen.includeSoftDeleted}
            onChange={(isOn) => (screen.includeSoftDeleted = isOn)}
          />
          <Switch label="Expand all" value={expandsAll} onChange={setExpandsAll} />
        </BtnWell>
      }
    >
      <MaterialTypeList
        key={String(expandsAll)}
        expandsAll={expandsAll}
        from={modelTask}
        supplierId={screen.materialSupplierId}
        includesArchived={screen.includeSoftDeleted}
        isFlat={!!screen.parentMaterialId}
        canEdit
      />
    </PageLayout>
  );
});
