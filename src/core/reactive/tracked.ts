import { _isComputingDerivation, configure, createAtom, type IAtom } from 'mobx';

configure({ enforceActions: 'never' });

/** The getters of all `@tracked` fields. They tell these fields from a class's other accessors. */
export const trackedGetters = new WeakSet<object>();

/**
 * Makes a field observable: `@tracked accessor name = ''`. To change a list or an object, assign a new one.
 * Views do not see a change in place.
 */
export function tracked<This extends object, Value>(
  field: ClassAccessorDecoratorTarget<This, Value>,
  context: ClassAccessorDecoratorContext<This, Value>,
): ClassAccessorDecoratorResult<This, Value> {
  const atoms = new WeakMap<This, IAtom>();

  function get(this: This): Value {
    if (_isComputingDerivation()) {
      let atom = atoms.get(this);
      if (!atom) atoms.set(this, (atom = createAtom(String(context.name))));
      atom.reportObserved();
    }
    return field.get.call(this);
  }
  trackedGetters.add(get);

  return {
    get,
    set(value) {
      if (Object.is(field.get.call(this), value)) return;
      field.set.call(this, value);
      atoms.get(this)?.reportChanged();
    },
  };
}
