import { _isComputingDerivation, configure, createAtom, type IAtom } from 'mobx';

configure({ enforceActions: 'never' });

/** Tells the tracked fields of a class from its other accessors. */
export const trackedGetters = new WeakSet<object>();

/**
 * Makes a field observable by reference: `@tracked accessor name = ''`.
 * Replace a list or object to change it; mutating it in place notifies nobody.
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
