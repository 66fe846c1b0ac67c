import { mapLoadable } from '@core/tasks/loadable';
import { useViewState } from '@core/views/use-view-state';
import { joinPresent } from '@lib/text/join';
import { Btn } from '@ui/buttons/btn';
import { BtnWell } from '@ui/buttons/btn-well';
import { SearchInput } from '@ui/inputs/search-input';
import { Switch } from '@ui/inputs/switch';
import { LoadedItems } from '@ui/states/loaded-items';
import type { Column } from '@ui/tables/column';
import { DataTable } from '@ui/tables/data-table';
import { observer } from 'mobx-react-lite';
import { CredentialDialog } from '../credential-dialog';
import type { GridUser } from '../records/credential-grid';
import { CredentialCell } from './credential-cell';
import { CredentialsGridState, type GridFilters } from './credentials-grid-state';

const SWITCHES = [
  { flag: 'isFilteringLaborers', label: 'Laborers Only' },
  { flag: 'isHidingUnusedClassifications', label: 'Hide Classifications Without Users' },
  { flag: 'isFilteringActiveLaborers', label: 'Active Laborers' },
] as const;

interface Props {
  customerId: string;
  /** The people and types that the user has hidden with the table's switches. */
  filters: GridFilters;
  selectedCredential: string | null;
  onSelect: (credentialId: string | null) => void;
}

export const CredentialsGrid = observer(function CredentialsGrid({
  customerId,
  filters,
  selectedCredential,
  onSelect,
}: Props) {
  const grid = useViewState(CredentialsGridState, { customerId, filters });

  const columns: Column<GridUser>[] = [
    { header: 'Name', value: ({ name }) => name, className: 'min-w-36 whitespace-normal' },
    ...grid.shownTypes.map((type) => ({
      key: type.id,
      header: type.name ?? '',
      cell: (person: GridUser) => <CredentialCell {...{ grid, person, type, onSelect }} />,
    })),
    {
      header: 'Actions',
      isHeaderHidden: true,
      ignoreInDocExport: true,
      align: 'right',
      cell(person) {
        const ids = grid.credentialIdsOf(person);

        return (
          ids.length > 1 && (
            <Btn
              variant="ghost"
              size="xs"
              icon="edit"
              aria-label={joinPresent(['Edit all credentials of', person.name])}
              tooltip="Edit all"
              onClick={() => onSelect(ids.join(','))}
            />
          )
        );
      },
    },
  ];

  return (
    <div className="grid grid-cols-1 gap-4">
      <div className="flex flex-wrap items-center gap-x-5 gap-y-2">
        <SearchInput
          value={grid.classificationSearch}
          onSearch={(text) => (grid.classificationSearch = text)}
          placeholder="Search types"
          className="w-full sm:w-60"
        />
        <BtnWell isOneLineOnPhone className="print:flex">
          {SWITCHES.map(({ flag, label }) => (
            <Switch
              key={flag}
              label={label}
              value={filters[flag]}
              onChange={(isOn) => (filters[flag] = isOn)}
            />
          ))}
        </BtnWell>
      </div>

      <LoadedItems
        from={mapLoadable(grid.loadTask, ({ types }) => types)}
        empty={{
          icon: 'id-card',
          title: 'No credential types yet',
          description: 'Add one under Types, then record who holds it.',
        }}
      >
        {() => (
          <DataTable
            title="Credentials"
            isExportable
            hasStickyHeader
            size="sm"
            rows={grid.people}
            columns={columns}
            emptyText="Nobody matches"
          />
        )}
      </LoadedItems>

      {selectedCredential && (
        <CredentialDialog
          key={selectedCredential}
          ids={selectedCredential}
          afterChange={grid.loadTask.reload}
          onClose={() => onSelect(null)}
        />
      )}
    </div>
  );
});
