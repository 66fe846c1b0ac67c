import type { Rules } from '@core/validation/rule';
import { Validations } from '@core/validation/validations';
import { useViewState } from '@core/views/use-view-state';
import { ViewState } from '@core/views/view-state';
import { observable } from 'mobx';

interface Props<Values> {
  initial: Values;
  rules?: (values: Values) => { [Name in keyof Values]?: Rules };
}

class FormValues<Values extends object> extends ViewState<Props<Values>> {
  readonly values: Values = observable({ ...this.props.initial }, undefined, { deep: false });

  // Not enumerable, so that the values can be spread onto a record.
  readonly model = Object.defineProperty(this.values, 'validations', {
    value: new Validations(this.values, () => this.props.rules?.(this.values) ?? {}),
  });
}

/**
 * A form's own copy of some values, for a form that is about no record or must leave its record alone until it is
 * saved. `initial` is read once. A form with logic of its own is better served by a `ViewState` class as its model.
 */
export function useFormValues<Values extends object>(
  initial: Values,
  rules?: Props<NoInfer<Values>>['rules'],
): Values {
  return useViewState(FormValues<Values>, { initial, rules }).model;
}
