import type { Rules } from '@core/validation/rule';
import { validates } from '@core/validation/validates';
import type { Day } from '@lib/dates/day';
import { isPresent } from '@lib/values/presence';
import type { ChangeSetValues } from './apply-as-tried';
import { CHANGE_KINDS, CHANGE_NAMES, type ChangeName, type ChangeSet, fieldsOfChange } from './change-kinds';

type Values = Omit<ChangeSetValues, 'customerId'>;

/** The values of the form. Each run creates a new change set from them. */
export interface ChangeSetDraft extends Values {
  /** Only these changes are sent. A change that the user has removed keeps its values, in case the user adds it again. */
  kinds: readonly ChangeName[];
}

const SCOPE_LISTS = [
  'scopeProjectIds',
  'scopeStatuses',
  'scopePlannerIds',
  'scopeMaterialSiteIds',
  'scopeMaterialTypeIds',
  'scopeUltimateMaterialTypes',
] as const;

/** A new draft begins at today, so that nobody rewrites the past by accident. */
export function newDraft(today: Day): ChangeSetDraft {
  return {
    ...Object.fromEntries(CHANGE_NAMES.flatMap(fieldsOfChange).map((field) => [field, null])),
    ...Object.fromEntries(SCOPE_LISTS.map((field) => [field, []])),
    scopeStartOnMin: today,
    scopeStartOnMax: null,
    kinds: [],
  };
}

export function valuesOf(draft: ChangeSetDraft): Values {
  const values: Partial<ChangeSet> = draft;
  const fields: (keyof ChangeSet)[] = [
    ...SCOPE_LISTS,
    'scopeStartOnMin',
    'scopeStartOnMax',
    ...draft.kinds.flatMap(fieldsOfChange),
  ];

  return Object.fromEntries(
    fields
      .filter((field) => !(field === 'changeNewPlannerId' && draft.changeNewPlannerNullify))
      .map((field): [PropertyKey, unknown] => [field, values[field]])
      .filter(([, value]) => isPresent(value)),
  );
}

export function rulesOf(draft: ChangeSetDraft): { [Field in keyof ChangeSetDraft]?: Rules } {
  const { kinds, scopeStartOnMin: first, scopeStartOnMax: last, changeNewDaysOffset: days } = draft;
  const rules: ReturnType<typeof rulesOf> = {
    scopeStartOnMax: validates.inline(
      () => !first || !last || first <= last || 'This day is before the first.',
    ),
    kinds: validates.inline(() => kinds.length > 0 || 'Choose at least one change.'),
  };

  for (const kind of kinds) {
    const [field, replacement] = CHANGE_KINDS[kind].fields;
    rules[field] = validates.presence();

    if (replacement) {
      rules[replacement] = [
        validates.presence(),
        validates.inline(() => draft[replacement] !== draft[field] || 'Choose a different one.'),
      ];
    }
  }

  if (draft.changeNewPlannerNullify) delete rules.changeNewPlannerId;
  if (kinds.includes('startOn')) {
    rules.changeNewDaysOffset = [
      validates.presence(),
      validates.inline(() => (Number.isInteger(days) && days !== 0) || 'Enter a whole number other than 0.'),
    ];
  }

  return rules;
}
