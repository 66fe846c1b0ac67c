import { assign } from '@core/reactive/assign';
import { useService } from '@core/services/use-service';
import type { Flow } from '@core/tasks/run';
import { validates } from '@core/validation/validates';
import { useComputedTask } from '@core/views/use-computed-task';
import { BulkRun } from '@data/persistence/bulk-run';
import { saveValues } from '@data/persistence/save-values';
import { Store } from '@data/store/store';
import { toggled, without } from '@lib/lists/membership';
import { uniq } from '@lib/lists/uniq';
import { countOf } from '@lib/text/pluralize';
import { containsText } from '@lib/text/search';
import { FlashMessages } from '@platform/flash/flash-messages';
import type { RateAgreement } from '@records/rates/rate-agreement';
import type { RateAgreementCopier } from '@records/rates/rate-agreement-copier';
import { RateCopies } from '@records/rates/rate-copies';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { Btn } from '@ui/buttons/btn';
import { FormDialog } from '@ui/forms/form-dialog';
import { RivalCheck } from '@ui/forms/rival-check';
import { useForm } from '@ui/forms/use-form';
import { useFormValues } from '@ui/forms/use-form-values';
import { Checkbox } from '@ui/inputs/checkbox';
import { SearchInput } from '@ui/inputs/search-input';
import { LoadedItems } from '@ui/states/loaded-items';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import type { Party } from '../parties';
import { expectNoNamesakes, loadNamesakes, ownerIdOf } from './namesakes';
import { useOrganizationsLike } from './use-organizations';

const PAGE = 50;

interface Props {
  template: RateAgreement;
  party: Party;
  onClose: () => void;
}

/** Has the server copy an agreement to other customers or truckers of the branch. */
export const CopyToOrganizations = observer(function CopyToOrganizations({
  template,
  party,
  onClose,
}: Props) {
  const store = useService(Store);
  const flashMessages = useService(FlashMessages);
  const { branchId } = useService(NavHierarchy);
  const rateCopies = useService(RateCopies);
  const organizations = useOrganizationsLike(party);
  const kind = party.isA('customer') ? 'customer' : 'trucker';
  // Shows who has the agreement already, because a colleague may have copied it weeks ago.
  const namesakes = useComputedTask(template.name, (name) => loadNamesakes(party, name));
  const ownerIds = new Set(namesakes.value?.map((agreement) => ownerIdOf(party, agreement)));
  const [searchText, setSearchText] = useState('');
  const [shownCount, setShownCount] = useState(PAGE);
  const [rivals] = useState(() => new RivalCheck());

  const form = useForm({
    model: useFormValues<{ ids: readonly string[]; copyCount: number }>({ ids: [], copyCount: 0 }),
    rules: () => ({ ids: validates.presence({ message: `Choose at least one ${kind}` }) }),
    relationLabels: { ids: 'Copy to' },
    *submit(values): Flow {
      yield* expectNoNamesakes(rivals, party, { name: template.name, organizationIds: values.ids });

      const copiers: RateAgreementCopier[] = [];
      const run = new BulkRun<string>(store);
      // Takes each organization out of the selection once it has its copy. So a second try serves only the rest.
      const copyTo = function* (id: string): Flow {
        const copier = store.create('rate-agreement-copier', {
          rateAgreementTemplate: template,
          brokerId: branchId,
          targetOrganizationModelName: kind,
          targetOrganizationId: id,
        });

        copiers.push(yield* saveValues(copier));
        assign(values, { ids: without(values.ids, id), copyCount: values.copyCount + 1 });
      };

      yield* run.change(values.ids, copyTo, { isOneByOne: true });
      rateCopies.followTask.start(copiers);
      run.throwRefusals((id) => organizations.value?.find((each) => each.id === id)?.companyName ?? kind);
    },
    afterSubmit({ copyCount }) {
      flashMessages.success(`The agreement is being copied to ${countOf(copyCount, kind)}.`);
      onClose();
    },
  });

  const { ids } = form.model;
  const choose = form.field('ids').onChange;
  const targets = (organizations.value ?? []).filter(
    ({ id, companyName }) => id !== party.id && containsText(companyName, searchText),
  );
  const targetIds = targets.map(({ id }) => id);

  return (
    <FormDialog
      form={form}
      title="Copy to Organizations"
      description="Each gets an agreement of its own, with these rates and constraints."
      submitLabel={ids.length > 0 ? `Copy to ${countOf(ids.length, kind)}` : 'Copy'}
      onClose={onClose}
    >
      <SearchInput label={`Search ${kind}s`} value={searchText} onSearch={setSearchText} />
      <LoadedItems
        from={organizations}
        items={targets}
        empty={{ isCompact: true, title: `No other active ${kind} found` }}
      >
        {() => (
          <div className="grid grid-cols-1 gap-2">
            <Checkbox
              label={`Select all ${targets.length}`}
              className="border-b pb-2"
              isDisabled={form.isSubmitting}
              value={targetIds.every((id) => ids.includes(id))}
              onChange={(isOn) =>
                choose(isOn ? uniq([...ids, ...targetIds]) : ids.filter((id) => !targetIds.includes(id)))
              }
            />
            {targets.slice(0, shownCount).map(({ id, companyName }) => (
              <Checkbox
                key={id}
                label={companyName ?? ''}
                hint={ownerIds.has(id) && `Already has "${template.name ?? ''}"`}
                isDisabled={form.isSubmitting}
                value={ids.includes(id)}
                onChange={() => choose(toggled(ids, id))}
              />
            ))}
            {targets.length > shownCount && (
              <Btn onClick={() => setShownCount(shownCount + PAGE)}>Show More</Btn>
            )}
          </div>
        )}
      </LoadedItems>
    </FormDialog>
  );
});
