/*
 * Counts memberships per language, first as figures for everything and then in one table by branch
 * and one by organization. Both tables come from the same line items, grouped differently and
 * passed to LanguageTable, which adds a column for each language it finds. The counts are of
 * memberships and not of people, so a user with three memberships counts three times. Items are
 * matched to languages, branches and organizations by object identity.
 */
import { routeView } from '@core/router/route-view';
import { formatKey } from '@lib/labels/key-labels';
import { groupToMap } from '@lib/lists/group-by';
import { formatNumber } from '@lib/numbers/format-number';
import { organizationName } from '@records/organizations/organization-name';
import { CardCell } from '@ui/cards/card-cells';
import { Figures } from '@ui/reports/figures';
import { ReportPage } from '@ui/reports/report-page';
import type { Column } from '@ui/tables/column';
import { DataTable } from '@ui/tables/data-table';
import { type LanguageLineItem, languagesOf } from '../language-summary';
import { LanguagesRoute } from './languages.route';

interface Group {
  /**
   * Serves as the row key, so it must be unique within a table. Organizations put the model name
   * in front, since a customer 5 and a trucker 5 can both occur.
   */
  id: string;
  name: string;
  /** The kind of organization. The same company may be a customer and a trucker, so its name is not enough. */
  kind?: string;
  /**
   * Shown only in the table by organization, where it is the company name of the first item's
   * branch. The table by branch puts the broker's id here and hides the column.
   */
  branch: string;
  items: readonly LanguageLineItem[];
}

export const LanguagesView = routeView(LanguagesRoute, ({ modelTask }) => (
  <ReportPage
    title="Language Preference Monitor"
    subtitle="In which languages people read the client"
    icon="monitor"
    from={modelTask}
    isEmpty={(items) => items.length === 0}
    empty={{ title: 'No preferences', description: 'Nobody has chosen a default language yet.' }}
  >
    {(items) => {
      // Members of a branch itself have no organization. They count in the figures and by branch
      // but are left out here, so the totals of the second table can be lower.
      const ofOrganizations = items.filter(({ organization }) => organization);

      return (
        <>
          <Figures>
            {languagesOf(items).map((language) => (
              <CardCell key={language.id} label={language.name} hint="memberships">
                {formatNumber(items.filter((item) => item.language === language).length)}
              </CardCell>
            ))}
          </Figures>
          <LanguageTable
            title="By Branch"
            items={items}
            groups={[...groupToMap(items, (item) => item.broker)].map(([broker, group]) => ({
              id: broker.id,
              name: broker.companyName ?? 'Unnamed',
              branch: broker.id,
              items: group,
            }))}
          />
          <LanguageTable
            title="By Organization"
            items={ofOrganizations}
            hasBranches
            groups={[...groupToMap(ofOrganizations, (item) => item.organization)].map(
              ([organization, group]) => ({
                id: `${organization?.modelName ?? ''} ${organization?.id ?? ''}`,
                kind: formatKey(organization?.modelName ?? ''),
                name: (organization && organizationName(organization)) ?? 'Unnamed',
                branch: group[0]?.broker.companyName ?? '',
                items: group,
              }),
            )}
          />
        </>
      );
    }}
  </ReportPage>
));

interface TableProps {
  title: string;
  items: readonly LanguageLineItem[];
  groups: readonly Group[];
  /**
   * Switches the table to organizations: it changes the first header and reveals the Type and Of
   * Branch columns.
   */
  hasBranches?: boolean;
}

function LanguageTable({ title, items, groups, hasBranches }: TableProps) {
  // The columns follow from the items of this table alone. A language chosen only by members of a
  // branch itself has a column by branch but none by organization.
  const languages = languagesOf(items).map((language): Column<Group> => ({
    key: language.id,
    header: language.name ?? 'Unnamed',
    type: 'number',
    // A group of three items, two in one language and one in another, gives 2 and 1, and 0 in the
    // remaining columns. Each item sits in one group, so the column's sum is the number of items
    // in that language.
    value: (group) => group.items.filter((item) => item.language === language).length,
    total: 'sum',
  }));

  return (
    <DataTable
      title={title}
      isExportable
      rows={groups}
      rowKey={({ id }) => id}
      columns={[
        {
          header: hasBranches ? 'Organization' : 'Branch',
          // The name is only for display, as two rows may share it. Rows are told apart by their
          // id.
          value: ({ name }) => name,
          wraps: true,
        },
        { header: 'Type', value: ({ kind }) => kind, hidden: !hasBranches },
        { header: 'Of Branch', value: ({ branch }) => branch, hidden: !hasBranches, isWideOnly: true },
        ...languages,
      ]}
    />
  );
}
