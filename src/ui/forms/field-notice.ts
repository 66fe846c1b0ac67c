/** What the user has to read before the form is saved. The work of a field returns this: see `waitFor` of the form. */
export class FieldNotice {
  constructor(readonly detail: string) {}
}
