import { useTexts } from "../src/texts";
import { en } from "../src/texts/en";

useTexts(en);
