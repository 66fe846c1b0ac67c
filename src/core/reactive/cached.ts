import { computed, type IComputedValue } from 'mobx';

/** Remembers a getter's value while something observes it. Costs nothing until the getter is read. */
export function cached<This extends object, Value>(
  getter: (this: This) => Value,
  context: ClassGetterDecoratorContext<This, Value>,
): (this: This) => Value {
  const values = new WeakMap<This, IComputedValue<Value>>();

  return function () {
    let value = values.get(this);
    if (!value) values.set(this, (value = computed(getter, { context: this, name: String(context.name) })));
    return value.get();
  };
}
