import { useService } from '@core/services/use-service';
import { validates } from '@core/validation/validates';
import { useComputedTask } from '@core/views/use-computed-task';
import { QueryAll } from '@data/loading/query-all';
import { Store } from '@data/store/store';
import { compact } from '@lib/values/presence';
import type { ProjectCostCode } from '@records/projects/project-cost-code';
import { NavHierarchy } from '@session/navigation/nav-hierarchy';
import { SessionUser } from '@session/user/session-user';
import type { InputProps } from '@ui/inputs/input-props';
import { fields } from '@ui/reference-lists/fields';
import { ReferenceCard } from '@ui/reference-lists/reference-card';
import { referenceList } from '@ui/reference-lists/reference-list';
import { loadingProps } from '@ui/selects/loading-props';
import { Select } from '@ui/selects/select';
import { observer } from 'mobx-react-lite';

const list = referenceList({
  type: 'project-cost-code',
  title: 'Cost Codes',
  kind: 'Cost Code',
  icon: 'tag',
  about: 'The work of the project is charged to these codes of its customers.',
  query: { include: 'project-customer,cost-code,project,customer' },
  // On a customer's page, lists only the codes of that customer.
  scope(route) {
    const { project_id: projectId, customer_id: customerId } = route.params;

    return {
      filter: { project: projectId, customer: customerId },
      values: { projectId, ...(customerId && { customerId }) },
    };
  },
  canEdit: (route) => route.use(SessionUser).isMemberOfBranch,
  canDelete: () => true,
  fields: {
    costCodeId: {
      label: 'Cost code',
      rules: validates.presence(),
      input: (props, code) => <CustomerCostCodeSelect {...props} code={code} />,
      show: (_, code) => code.costCodeLabel,
    },
    explicitCostCodeDescription: {
      ...fields.text({ hint: 'Replaces the customer’s own description on this project.' }),
      label: 'Description',
      isUnlisted: true,
    },
    customerId: { label: 'Customer', show: (_, code) => code.customer?.companyName },
  },
});

/** Lists the cost codes that the project's work can be charged to. */
export function ProjectCostCodes() {
  return <ReferenceCard list={list} />;
}

function whyNoCodes(customerCount: number, codeCount: number) {
  if (customerCount === 0)
    return 'Add a customer to the project first. These are the codes of its customers.';
  if (codeCount === 0)
    return 'The project’s customers have no cost codes yet. They are added on the customer’s page “Cost Codes”.';

  return 'The project’s customers have no other cost codes';
}

/** Offers the cost codes of the project's customers. The chosen code also sets the customer. */
const CustomerCostCodeSelect = observer(function CustomerCostCodeSelect({
  code,
  ...props
}: InputProps<string | null | undefined, string> & { code: ProjectCostCode }) {
  const store = useService(Store);
  const queryAll = useService(QueryAll);
  const { customerId: customerInView } = useService(NavHierarchy);

  // Loads the customers, too, because a colleague may have admitted one since the page was opened.
  const load = useComputedTask([code.projectId, customerInView], function* ([project]) {
    const all = yield* queryAll.perform('project-customer', {
      filter: { project },
      include: 'customer,project',
    });
    const links = all.filter(({ customerId }) => !customerInView || customerId === customerInView);
    const customer = compact(links.map(({ customerId }) => customerId)).join(',');
    if (!customer) return { links, codes: [] };

    const codes = yield* queryAll.perform('cost-code', {
      filter: { customer, 'is-active': true },
      sort: 'code',
      include: 'customer',
    });
    return { links, codes };
  });
  const { links = [], codes = [] } = load.value ?? {};

  const takenIds = store
    .peekAll('project-cost-code')
    .filter((each) => each !== code && each.projectId === code.projectId)
    .map(({ costCodeId }) => costCodeId);

  return (
    <Select<string>
      {...props}
      options={codes
        .filter(({ id }) => !takenIds.includes(id))
        .map((each) => ({
          value: each.id,
          label: each.label,
          group: each.customer?.companyName ?? undefined,
        }))}
      selectedLabel={code.costCode?.label}
      emptyText={whyNoCodes(links.length, codes.length)}
      {...loadingProps(load)}
      onChange={(id) => {
        const customerId = codes.find((each) => each.id === id)?.customerId ?? null;

        code.customerId = customerId;
        code.projectCustomerId = links.find((link) => link.customerId === customerId)?.id ?? null;
        props.onChange(id);
      }}
    />
  );
});
