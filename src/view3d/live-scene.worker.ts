/** Draws the live model away from the page: the first frames of its graphics take half a second on a tablet. */

import type { HandEvent, SceneAnswer, SceneMessage } from "./live-model";
import { LiveScene } from "./live-scene";

/** Stands in for the page's canvas, whose events the camera's controls listen to. */
class FarHand extends EventTarget {
  readonly style = {};
  readonly ownerDocument = this;
  clientWidth = 0;
  clientHeight = 0;
  /** Empty, because the page captures the pointer itself. */
  setPointerCapture(): void {}
  releasePointerCapture(): void {}

  feel({ type, ...event }: HandEvent): void {
    this.dispatchEvent(Object.assign(new Event(type), event));
  }
}

const hand = new FarHand();
let scene: LiveScene;
let size = { width: 0, height: 0, ratio: 1 };

self.onmessage = ({ data }: MessageEvent<SceneMessage>) => {
  if ("canvas" in data) {
    // The camera's controls use nothing else of an element.
    const element = hand as unknown as HTMLElement;
    scene = new LiveScene({ canvas: data.canvas, hand: element, size: () => size });
    postMessage({ ready: true } satisfies SceneAnswer);
  } else if ("size" in data) {
    size = data.size;
    Object.assign(hand, { clientWidth: size.width, clientHeight: size.height });
    scene.stage.resize();
  } else if ("hand" in data) hand.feel(data.hand);
  else if ("shown" in data) scene.stage.show(data.shown);
  else if ("boat" in data) scene.moveBoat(data.boat);
  else if ("build" in data) postMessage({ built: scene.build(...data.build) } satisfies SceneAnswer);
  else scene.reset();
};
