import { routeView } from '@core/router/route-view';
import { useService } from '@core/services/use-service';
import { Masking } from '@data/masking/masking';
import { formatDay } from '@lib/dates/format-in-zone';
import { roundTo } from '@lib/numbers/arithmetic';
import { formatNumber, formatPercentage } from '@lib/numbers/format-number';
import { toNumber } from '@lib/numbers/parse-number';
import { sumBy } from '@lib/numbers/statistics';
import { joinPresent } from '@lib/text/join';
import { countOf } from '@lib/text/pluralize';
import { compact } from '@lib/values/presence';
import { MaterialTypeOptions } from '@records/option-lists/material-type-options';
import { APPROVED_STATUSES } from '@records/plans/status/plan-statuses';
import { useSummary } from '@records/summaries/load-summary';
import { FinancialRights } from '@session/rights/financial-rights';
import { CardCell } from '@ui/cards/card-cells';
import { DateInput } from '@ui/dates/date-input';
import { ListFilters } from '@ui/filters/list-filters';
import { NumberInput } from '@ui/inputs/number-input';
import { FoldsOnPhone } from '@ui/layout/folds-on-phone';
import { Figures } from '@ui/reports/figures';
import { ReportPage } from '@ui/reports/report-page';
import { loadingProps } from '@ui/selects/loading-props';
import { MultiSelect } from '@ui/selects/multi-select';
import { byMaterialType, groupings, opportunitySum, spendOf, weightedSurplus } from '../surplus';
import { GroupingTable, SurplusTable, UnderTargetPlans } from '../surplus-tables';
import { TruckingAnalysisRoute } from './trucking-analysis.route';

const DOLLARS = { type: 'currency|0' } as const;
const asText = (value: number | null) => (value === null ? '' : String(value));

export const TruckingAnalysisView = routeView(TruckingAnalysisRoute, ({ screen }) => {
  const { branch_id: branchId, customer_id: customer } = screen.params;
  const materialTypes = useService(MaterialTypeOptions).baseTypesOfBranch(branchId);
  const masking = useService(Masking);
  const { canUserViewCustomerFinancials } = useService(FinancialRights);
  const minTons = toNumber(screen.minTons);

  const request = {
    ...screen.period,
    afterDate: screen.splitOn,
    filters: {
      ...(screen.materials.length > 0 && {
        material_type_ultimate_parent_qualified_names: screen.materials.join('|'),
      }),
      status: APPROVED_STATUSES.text,
      customer,
      ...(minTons !== null && { min_tons: minTons }),
    },
  };
  const byMaterial = useSummary('job-production-plan-summary', {
    ...request,
    groupBy: byMaterialType.groupBy,
  });

  return (
    <ReportPage
      title="Trucking Analysis"
      subtitle="What trucking cost beyond the target"
      icon="analytics"
      width="full"
      toolbar={
        <>
          <ListFilters screen={screen} />
          <FoldsOnPhone
            label={joinPresent(
              [
                'Options',
                minTons !== null && `From ${minTons} tons`,
                screen.materials.length > 0 && countOf(screen.materials.length, 'material'),
              ],
              ' · ',
            )}
          >
            <div className="grid w-full gap-3 sm:grid-cols-2 lg:grid-cols-4">
              <DateInput
                label="Compare since"
                value={screen.splitOn}
                onChange={(day) => (screen.afterDate = day ?? '')}
              />
              <NumberInput
                label="Target surplus, %"
                value={roundTo(screen.target * 100, 4)}
                onChange={(percent) =>
                  (screen.targetSurplusPct = percent === null ? '' : String(percent / 100))
                }
              />
              <NumberInput
                label="Fewest tons of a plan"
                value={minTons}
                onChange={(tons) => (screen.minTons = asText(tons))}
              />
              <MultiSelect
                label="Materials"
                blankLabel="All"
                value={screen.materials}
                options={compact((materialTypes.value ?? []).map((type) => type.qualifiedName)).map(
                  (name) => ({
                    value: masking.unMock(name),
                    label: name,
                  }),
                )}
                {...loadingProps(materialTypes)}
                onChange={(names) => (screen.materials = names)}
              />
            </div>
          </FoldsOnPhone>
        </>
      }
      from={byMaterial}
      isEmpty={({ rows }) => rows.length === 0}
      empty={{ title: 'No plans', description: 'Approved and complete plans are measured here.' }}
      further={
        // The other tables load by themselves. If the materials are refused, they still show.
        byMaterial.value?.rows.length !== 0 && (
          <>
            {groupings.map((grouping) => (
              <SurplusTable key={grouping.level} {...{ grouping, request }} />
            ))}
            <UnderTargetPlans request={request} target={screen.target} />
          </>
        )
      }
    >
      {(table) => {
        const rows = table.rows.filter(byMaterialType.keeps);

        return (
          <>
            <Figures>
              {canUserViewCustomerFinancials && (
                <CardCell label="Truck Spend">{formatNumber(sumBy(rows, spendOf), DOLLARS)}</CardCell>
              )}
              <CardCell label="Practical Surplus" hint={`Target ${formatPercentage(screen.target)}`}>
                {formatNumber(weightedSurplus(rows), { format: '0%' })}
              </CardCell>
              {canUserViewCustomerFinancials && (
                <CardCell label="Opportunity" hint="Spend on the surplus beyond the target">
                  {formatNumber(opportunitySum(rows, screen.target), DOLLARS)}
                </CardCell>
              )}
              <CardCell label="Compared Since">{formatDay(screen.splitOn)}</CardCell>
            </Figures>
            <GroupingTable grouping={byMaterialType} request={request} rows={rows} />
          </>
        );
      }}
    </ReportPage>
  );
});
