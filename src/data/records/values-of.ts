type IsSame<A, B> = (<T>() => T extends A ? 1 : 2) extends <T>() => T extends B ? 1 : 2 ? true : false;

/** The names that can be assigned to: fields and setters, but no getter, task or method. */
export type WritableName<Model> = {
  [Name in keyof Model]-?: IsSame<Pick<Model, Name>, Readonly<Pick<Model, Name>>> extends true
    ? never
    : Model[Name] extends ((...args: never) => unknown) | undefined
      ? never
      : Name;
}[keyof Model];

/** Some values for a record. */
export type ValuesOf<Model> = Partial<Pick<Model, WritableName<Model>>>;
