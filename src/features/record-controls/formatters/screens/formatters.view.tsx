import { routeView } from '@core/router/route-view';
import { useService } from '@core/services/use-service';
import { useFormatWhen } from '@platform/time/use-format-date-time';
import { FORMATTER_TYPES } from '@records/ticket-exports/organization-formatter';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { Btn } from '@ui/buttons/btn';
import { BtnGrp } from '@ui/buttons/btn-grp';
import { Switch } from '@ui/inputs/switch';
import { ListItem } from '@ui/lists/list-item';
import { LoadedList } from '@ui/lists/loaded-list';
import { Tabs } from '@ui/navigation/tabs';
import { PageLayout } from '@ui/page/page-layout';
import { StatusBadge } from '@ui/status/status-badge';
import { useState } from 'react';
import { FormatterDialog } from '../formatter-dialog';
import { type Formatter, useFormatters } from '../use-formatters';
import { FormattersRoute } from './formatters.route';

const TABS = FORMATTER_TYPES.map(({ type, label }) => ({ id: type, label }));

const STATUS_OPTIONS = [
  { value: 'active', label: 'Active' },
  { value: 'inactive', label: 'Inactive' },
  { value: 'all', label: 'All' },
] as const;

export const FormattersView = routeView(FormattersRoute, ({ route, screen }) => {
  const { branch } = useService(NavHierarchy);
  const formatWhen = useFormatWhen();
  const { formatterType } = screen;

  const [status, setStatus] = useState<(typeof STATUS_OPTIONS)[number]['value']>('active');
  const [isLibrary, setIsLibrary] = useState(false);
  const [editing, setEditing] = useState<{ formatter?: Formatter }>();
  const formatters = useFormatters({ brokerId: route.param('branch_id'), formatterType, status, isLibrary });

  /** Shows the list that contains the saved formatter. Otherwise, it would seem to have disappeared. */
  function reveal(saved: Formatter) {
    setEditing(undefined);
    setIsLibrary(Boolean(saved.isLibrary));
    if (status !== saved.status) setStatus('all');
  }

  return (
    <PageLayout
      title="Formatters"
      subtitle="Each turns an export into a file that your own systems read"
      icon="file-spreadsheet"
      isLoading={!branch}
      actions={
        <Btn variant="primary" icon="plus" isDisabled={!branch} onClick={() => setEditing({})}>
          New Formatter
        </Btn>
      }
    >
      <Tabs
        aria-label="Formatter type"
        tabs={TABS}
        selected={formatterType}
        onSelect={(type) => (screen.selectedFormatterType = type)}
      >
        <div className="grid grid-cols-1 gap-4">
          <div className="flex flex-wrap items-center gap-x-6 gap-y-2">
            <BtnGrp aria-label="Status" options={STATUS_OPTIONS} selected={status} onSelect={setStatus} />
            <Switch label="Library formatters" value={isLibrary} onChange={setIsLibrary} />
          </div>

          <LoadedList
            from={formatters}
            empty={{
              icon: 'file-spreadsheet',
              title: isLibrary ? 'No library formatters' : 'No formatters',
              description: isLibrary
                ? 'A library holds code that other formatters share.'
                : 'A formatter turns an export into the file that your own systems read.',
            }}
          >
            {(formatter) => (
              <ListItem
                title={formatter.name}
                subtitle={formatter.updatedAt && `Changed ${formatWhen(formatter.updatedAt)}`}
                aside={<StatusBadge status={formatter.status} />}
                onClick={() => setEditing({ formatter })}
              />
            )}
          </LoadedList>
        </div>
      </Tabs>

      {editing && branch && (
        <FormatterDialog
          {...editing}
          {...{ formatterType }}
          organization={branch}
          onSaved={reveal}
          onClose={() => setEditing(undefined)}
        />
      )}
    </PageLayout>
  );
});
