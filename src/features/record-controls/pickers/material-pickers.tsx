import { useService } from '@core/services/use-service';
import type { RecordOf } from '@core/store/record-types';
import { useComputedTask } from '@core/views/use-computed-task';
import { isListed } from '@data/loading/record-list';
import { Masking } from '@data/masking/masking';
import { Store } from '@data/store/store';
import { whyUnable } from '@lib/hauling/who-can-work';
import { joinPresent } from '@lib/text/join';
import { compact, type Maybe } from '@lib/values/presence';
import { MaterialSiteOptions } from '@records/option-lists/material-site-options';
import { MaterialSupplierOptions } from '@records/option-lists/material-supplier-options';
import { MaterialTypeOptions } from '@records/option-lists/material-type-options';
import type { ClearableProps } from '@ui/inputs/input-props';
import { loadingProps } from '@ui/selects/loading-props';
import { Select, type SelectLook } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import { type PickerProps, RecordPicker } from './record-picker';
import { type InBranch, useBranchId } from './use-branch-id';

interface OfSupplier {
  /** If this is given, only this supplier's records are offered, and not the whole branch's. */
  supplierId?: Maybe<string>;
}

interface OfPastWork {
  /** Also offers the plants that have closed, or the materials that were archived. Lists and reports of past work need them. */
  offersFormer?: boolean;
}

/** Offers the suppliers of a branch. On pages without a branch, it offers those of all active branches. */
export const MaterialSupplierPicker = observer(function MaterialSupplierPicker(
  props: PickerProps<'material-supplier'> & InBranch,
) {
  const options = useService(MaterialSupplierOptions);
  const branchId = useBranchId(props);

  return (
    <RecordPicker
      {...props}
      model="material-supplier"
      from={branchId ? options.forBranch(branchId) : options.ofActiveBranches}
      labelOf="name"
      whenNone={
        branchId ? 'No material suppliers yet. The branch adds them under Material Suppliers.' : undefined
      }
      search={
        branchId ? { query: (name) => options.search({ broker: branchId, name }), pause: 200 } : undefined
      }
    />
  );
});

export const MaterialSitePicker = observer(function MaterialSitePicker(
  props: PickerProps<'material-site'> & InBranch & OfSupplier & OfPastWork,
) {
  const options = useService(MaterialSiteOptions);
  const store = useService(Store);
  const branchId = useBranchId(props);
  const isEverywhere = !props.supplierId && !branchId;

  // Without a branch or supplier, no list is loaded. So this loads the chosen records for their names.
  const chosenIds = isEverywhere && props.isMultiple ? (props.value ?? []) : [];
  const chosen = useComputedTask(chosenIds, (ids) => options.hold(ids));

  const ofBranch = props.offersFormer ? options.forBranch(branchId) : options.activeInBranch(branchId);
  const listed = props.supplierId ? options.forSupplier(props.supplierId) : ofBranch;
  const held = () => ({
    value: store.peekAll('material-site').filter(isListed),
    isLoading: chosen.isLoading,
    errors: chosen.errors,
    retry: chosen.retry,
  });

  return (
    <RecordPicker
      {...props}
      model="material-site"
      from={isEverywhere ? held() : listed}
      search={isEverywhere ? { query: (q) => options.searchEverywhere(q), pause: 1000 } : undefined}
      labelOf="name"
      descriptionOf={(site) => joinPresent([whyUnable(site), site.materialSupplier?.name], ' · ')}
      whenNone={
        isEverywhere
          ? undefined
          : 'No material sites yet. The branch adds suppliers and their sites under Material Suppliers.'
      }
    />
  );
});

const nameOf = (type: RecordOf<'material-type-options-service.material-type'>) =>
  type.displayName || type.name;

export const MaterialTypePicker = observer(function MaterialTypePicker(
  props: PickerProps<'material-type-options-service.material-type'> & InBranch & OfSupplier & OfPastWork,
) {
  const options = useService(MaterialTypeOptions);
  const branchId = useBranchId(props);
  const types = props.supplierId ? options.forSupplier(props.supplierId) : options.forBranch(branchId);

  return (
    <RecordPicker
      {...props}
      model="material-type-options-service.material-type"
      from={types.narrowed((type) => props.offersFormer || !type.isArchived)}
      labelOf={nameOf}
      // A material often has the name of the one that it replaces.
      descriptionOf={(type) =>
        joinPresent(
          [
            type.isArchived && 'Archived',
            type.materialSupplier?.name ??
              (type.fullyQualifiedName === nameOf(type) ? null : type.fullyQualifiedName),
          ],
          ' · ',
        )
      }
      whenNone={
        props.supplierId
          ? 'The supplier has no material types yet. They are added on its page “Material Types”.'
          : undefined
      }
    />
  );
});

/**
 * Chooses a root of the material tree. The value is the type's qualified name, not an id. `names` replaces the branch's own
 * list.
 */
export const BaseMaterialTypePicker = observer(function BaseMaterialTypePicker(
  props: ClearableProps<string> & SelectLook & InBranch & { names?: readonly string[] },
) {
  const branchId = useBranchId(props);
  const types = useService(MaterialTypeOptions).baseTypesOfBranch(props.names ? null : branchId);
  const masking = useService(Masking);
  const names = props.names ?? compact((types.value ?? []).map((type) => type.qualifiedName));

  return (
    <Select<string>
      {...props}
      options={names.map((name) => ({ value: masking.unMock(name), label: name }))}
      selectedLabel={masking.shown('material-type', props.value)}
      {...loadingProps(types)}
      onOpen={types.retry}
    />
  );
});
