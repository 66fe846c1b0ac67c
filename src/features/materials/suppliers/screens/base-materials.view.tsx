import { useRoute } from '@core/router/use-route';
import { useService } from '@core/services/use-service';
import { Masking } from '@data/masking/masking';
import { uniq } from '@lib/lists/uniq';
import { compact } from '@lib/values/presence';
import type { MaterialSupplier } from '@records/materials/material-supplier';
import { MaterialTypeOptions } from '@records/option-lists/material-type-options';
import { MaterialSupplierRoute } from '@session/perspectives/material-supplier-route';
import { SessionUser } from '@session/user/session-user';
import { AlertBox } from '@ui/alerts/alert-box';
import { Card, CardBody } from '@ui/cards/card';
import { useAutosaveField } from '@ui/inline-editors/use-autosave-field';
import { PageLayout } from '@ui/page/page-layout';
import { loadingProps } from '@ui/selects/loading-props';
import { MultiSelect } from '@ui/selects/multi-select';
import { Loaded } from '@ui/states/loaded';
import { observer } from 'mobx-react-lite';

export const BaseMaterialsView = observer(function BaseMaterialsView() {
  return (
    <PageLayout title="Base Materials Requiring Mix Design" icon="material-type" width="narrow">
      <Loaded from={useRoute(MaterialSupplierRoute).modelTask}>
        {(supplier) => <BaseMaterials supplier={supplier} />}
      </Loaded>
    </PageLayout>
  );
});

const BaseMaterials = observer(function BaseMaterials({ supplier }: { supplier: MaterialSupplier }) {
  const baseTypes = useService(MaterialTypeOptions).baseTypesOfBranch(supplier.brokerId);
  const field = useAutosaveField(supplier, 'baseMaterialTypesRequiringMixDesign');
  const masking = useService(Masking);
  const { isManagerOfMaterialSupplier } = useService(SessionUser);

  // These names are saved. So they must be the real ones, even while the user hides private information.
  const names = uniq([
    ...compact((baseTypes.value ?? []).map((type) => masking.unMock(type.qualifiedName))),
    ...supplier.baseMaterialTypesRequiringMixDesign,
  ]);

  return (
    <>
      <AlertBox tone="blue">
        {field.value.length > 0
          ? `The following base material types require mix designs: ${field.value.map((name) => masking.shown('material-type', name)).join(', ')}`
          : 'No base material types require mix designs.'}
      </AlertBox>
      {isManagerOfMaterialSupplier && (
        <Card>
          <CardBody>
            <MultiSelect<string>
              {...field}
              {...loadingProps(baseTypes)}
              label="Base materials"
              blankLabel="None"
              options={names.map((name) => ({ value: name, label: masking.shown('material-type', name) }))}
            />
          </CardBody>
        </Card>
      )}
    </>
  );
});
