interface FileChoice {
  /** Kinds of file on offer, such as "image/*". */
  accept: string;
  /** Phones open the camera in place of the chooser. */
  capture?: boolean;
}

/** Opens the system's file chooser; yields nothing when it is closed without a choice. */
export function chooseFile({ accept, capture }: FileChoice): Promise<File | undefined> {
  return new Promise((resolve) => {
    const input = document.createElement('input');
    input.type = 'file';
    input.accept = accept;
    if (capture) {
      input.setAttribute('capture', 'environment');
    }
    input.hidden = true;
    const finish = () => {
      input.remove();
      resolve(input.files?.[0]);
    };
    input.onchange = finish;
    input.oncancel = finish;
    // Some phones only report the choice of an input that stands in the page.
    document.body.append(input);
    input.click();
  });
}
