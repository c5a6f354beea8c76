/**
 * A menu that opens under a finger that is still down. However long it is held there: lifting it over a button chooses
 * nothing, only a press that begins on the menu does.
 */
export class HeldMenu {
  private isPressed = false;

  /** It opens. */
  begin(): void {
    this.isPressed = false;
  }

  /** A finger comes down on a button. */
  readonly press = (): void => {
    this.isPressed = true;
  };

  readonly choice =
    (run: () => void) =>
    ({ detail }: MouseEvent): void => {
      // A key's click has no count.
      if (detail === 0 || this.isPressed) run();
    };
}
