import { assign } from '@core/reactive/assign';
import { useService } from '@core/services/use-service';
import { BusinessUnitPicker } from '@features/record-controls/pickers/organization-pickers';
import { joinPresent } from '@lib/text/join';
import { UiStorage } from '@platform/storage/ui-storage';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { Btn } from '@ui/buttons/btn';
import { Card, CardBody } from '@ui/cards/card';
import { DateRangeFilter } from '@ui/dates/date-range-filter';
import { describeDayRange } from '@ui/dates/day-range';
import { TextInput } from '@ui/inputs/text-input';
import { FoldsOnPhone } from '@ui/layout/folds-on-phone';
import { Menu, MenuItem } from '@ui/overlays/menu';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { RecordChoice } from '../table/record-choice';
import { effectiveDays, groupOf, SOURCE_GROUPS, STATUS_GROUPS } from '../ticket-groups';
import type { ReviewFilters, SearchFields, TicketReview } from '../ticket-review';
import { PlanSearch } from './plan-search';

const OPTIONAL = [
  { key: 'customer', label: 'Customer' },
  { key: 'trucker', label: 'Trucker' },
  { key: 'jobSite', label: 'Job site' },
  { key: 'materialSite', label: 'Material site' },
  { key: 'plan', label: 'Plan' },
  { key: 'ticketNumber', label: 'Ticket number' },
  { key: 'invoiceId', label: 'Invoice number' },
  { key: 'projectNumber', label: 'Project number' },
  { key: 'businessUnit', label: 'Business unit' },
] as const;

type OptionalKey = (typeof OPTIONAL)[number]['key'];
type Staged = Partial<ReviewFilters & SearchFields>;

/** Lets the user change several filters and the search, and then applies all changes at once. */
export const SearchFilters = observer(function SearchFilters({ review }: { review: TicketReview }) {
  const { branchId, organization, filters } = review.props;
  const today = useService(NavHierarchy).today;
  const offersUnmatched = useService(UiStorage).get('isUnmatchedEnabled');
  const [staged, setStaged] = useState<Staged>({});
  const [added, setAdded] = useState<readonly OptionalKey[]>([]);

  const { ticketNumber, invoiceId, projectNumber, businessUnit, ...stagedFilters } = {
    ...review.search,
    ...staged,
  };
  const search = { ticketNumber, invoiceId, projectNumber, businessUnit };
  const appliedOf = (key: keyof Staged): string =>
    key in search ? review.search[key as keyof SearchFields] : filters[key as keyof ReviewFilters];
  const valueOf = (key: keyof Staged): string => staged[key] ?? appliedOf(key);
  const stage = (values: Staged) => setStaged({ ...staged, ...values });

  const period = {
    startOn: valueOf('startOn'),
    endOn: valueOf('endOn'),
    showTransactionStatuses: valueOf('showTransactionStatuses'),
  };
  const offered = OPTIONAL.filter(({ key }) => key !== organization.type);
  const isShown = ({ key }: { key: OptionalKey }) =>
    key === 'businessUnit' || added.includes(key) || key in staged || valueOf(key) !== '';

  function findTickets() {
    assign(filters, stagedFilters);
    review.find(search);
    setStaged({});
  }

  function inputOf({ key, label }: (typeof OPTIONAL)[number]) {
    const input = { value: valueOf(key), onChange: (value: string | null) => stage({ [key]: value ?? '' }) };

    switch (key) {
      case 'plan':
        return (
          <PlanSearch
            key={key}
            {...input}
            scope={{ broker: branchId, [organization.type]: organization.id }}
          />
        );
      case 'businessUnit':
        return <BusinessUnitPicker key={key} {...input} label={label} isClearable />;
      case 'ticketNumber':
      case 'invoiceId':
      case 'projectNumber':
        return <TextInput key={key} {...input} label={label} />;
      default:
        return (
          <RecordChoice
            key={key}
            {...input}
            kind={key}
            blankLabel="Search"
            searchedBranchId={organization.type === 'broker' ? organization.id : undefined}
          />
        );
    }
  }

  // The filters that the list uses now, without the changes that the user has not applied yet.
  const applied = [
    groupOf(STATUS_GROUPS, filters.showTransactionStatuses).label,
    groupOf(SOURCE_GROUPS, filters.showTransactionSources).label,
    describeDayRange(effectiveDays(filters, today)),
    ...offered.filter(({ key }) => appliedOf(key) !== '').map(({ label }) => label),
  ];

  return (
    <FoldsOnPhone label={joinPresent(applied, ' · ')}>
      <Card>
        <CardBody>
          <form
            aria-label="Find tickets"
            className="grid grid-cols-[repeat(auto-fill,minmax(15rem,1fr))] items-end gap-3"
            onSubmit={(event) => {
              event.preventDefault();
              findTickets();
            }}
          >
            <Select<string>
              label="Statuses"
              options={STATUS_GROUPS.filter(({ value }) => value !== 'unmatched' || offersUnmatched)}
              value={period.showTransactionStatuses}
              onChange={(showTransactionStatuses: string) => stage({ showTransactionStatuses })}
            />
            <Select<string>
              label="Source"
              options={SOURCE_GROUPS}
              value={valueOf('showTransactionSources')}
              onChange={(showTransactionSources) => stage({ showTransactionSources })}
            />
            <DateRangeFilter
              label="Dates"
              offersSingleDay
              value={effectiveDays(period, today)}
              onChange={stage}
            />
            {offered.filter(isShown).map(inputOf)}

            <div className="flex flex-wrap gap-2 sm:col-span-2">
              <Btn variant="primary" icon="search" type="submit">
                Find Tickets
              </Btn>
              {!offered.every(isShown) && (
                <Menu trigger={<Btn icon="plus">Add Filter</Btn>}>
                  {offered
                    .filter((filter) => !isShown(filter))
                    .map(({ key, label }) => (
                      <MenuItem key={key} onClick={() => setAdded([...added, key])}>
                        {label}
                      </MenuItem>
                    ))}
                </Menu>
              )}
              {Object.keys(staged).length > 0 && (
                <Btn variant="ghost" onClick={() => setStaged({})}>
                  Clear Changes
                </Btn>
              )}
            </div>
          </form>
        </CardBody>
      </Card>
    </FoldsOnPhone>
  );
});
