import { runInAction } from 'mobx';

type IsSame<A, B> = (<T>() => T extends A ? 1 : 2) extends <T>() => T extends B ? 1 : 2 ? true : false;

// Without the properties' types, so that a record's own getters can use it without depending on themselves.
type Modifiers<Target, Name extends keyof Target> = Pick<{ [Each in keyof Target]: 0 }, Name>;

type IsReadOnly<Target, Name extends keyof Target> = IsSame<
  Modifiers<Target, Name>,
  Readonly<Modifiers<Target, Name>>
>;

/** Values for any of an object's properties, except its read-only ones and getters without a setter. */
export type WritableValues<Target> = {
  [Name in keyof Target as IsReadOnly<Target, Name> extends true ? never : Name]?: Target[Name];
};

/** `Object.assign` with the names and types checked. It writes in the given order, and observers see one change. */
export function assign<Target extends object>(
  target: Target,
  values: NoInfer<WritableValues<Target>> | undefined,
): Target {
  return runInAction(() => Object.assign(target, values));
}
