import { runInAction } from 'mobx';

type IsSame<A, B> = (<T>() => T extends A ? 1 : 2) extends <T>() => T extends B ? 1 : 2 ? true : false;

// Keeps only whether each property is read-only. With the properties' types, a record's getter that calls `assign` would have
// a type that depends on itself.
type Modifiers<Target, Name extends keyof Target> = Pick<{ [Each in keyof Target]: 0 }, Name>;

type IsReadOnly<Target, Name extends keyof Target> = IsSame<
  Modifiers<Target, Name>,
  Readonly<Modifiers<Target, Name>>
>;

/** Values for some of an object's properties. Read-only ones and getters without a setter are excluded. */
export type WritableValues<Target> = {
  [Name in keyof Target as IsReadOnly<Target, Name> extends true ? never : Name]?: Target[Name];
};

/** Like `Object.assign`, but the compiler checks the names and types. Observers see all changes at once. */
export function assign<Target extends object>(
  target: Target,
  values: NoInfer<WritableValues<Target>> | undefined,
): Target {
  return runInAction(() => Object.assign(target, values));
}
