import { compareShallow, computed, type IComputedValue, type IEqualsComparer } from 'mobx';

type Getter<This, Value> = (this: This) => Value;

/** Remembers a getter's value while something observes it. */
export function cached<This extends object, Value>(
  getter: Getter<This, Value>,
  context: ClassGetterDecoratorContext<This, Value>,
): Getter<This, Value> {
  return remembering(getter, context);
}

/** Like `cached`, for a getter that returns a list. Views redraw only if the list's items have changed. */
export function cachedList<This extends object, Item>(
  getter: Getter<This, readonly Item[]>,
  context: ClassGetterDecoratorContext<This, readonly Item[]>,
): Getter<This, readonly Item[]> {
  return remembering(getter, context, compareShallow);
}

function remembering<This extends object, Value>(
  getter: Getter<This, Value>,
  context: ClassGetterDecoratorContext<This, Value>,
  equals?: IEqualsComparer<Value>,
): Getter<This, Value> {
  const values = new WeakMap<This, IComputedValue<Value>>();

  return function () {
    let value = values.get(this);
    if (!value)
      values.set(this, (value = computed(getter, { context: this, name: String(context.name), equals })));
    return value.get();
  };
}
